#include "framework/Values.h"

#include <cmath>

float Vector2::Length() const { return std::sqrt(X * X + Y * Y); }

Vector2 Vector2::Normalized() const {
  float length = Length();
  return length == 0 ? Vector2() : *this / length;
}

float Vector2::Distance(Vector2 a, Vector2 b) { return (a - b).Length(); }

Vector2 Vector2::Lerp(Vector2 a, Vector2 b, float part) {
  return a + (b - a) * (part < 0 ? 0 : part > 1 ? 1 : part);
}

float Vector3::Length() const { return std::sqrt(X * X + Y * Y + Z * Z); }

Vector3 Vector3::Normalized() const {
  float length = Length();
  return length == 0 ? Vector3() : *this / length;
}

Matrix Matrix::CreateRotationZ(float radians) {
  float c = std::cos(radians), s = std::sin(radians);
  return {c, -s, 0, s, c, 0};
}
