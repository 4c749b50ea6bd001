/*
 * Works out the vector arithmetic once for two and for three axes. The shared methods call
 * overloads in the namespace values, which know the axes, or loop over Vector::Axes; lengths and
 * distances come down to Dot(). The two explicit instantiations create the code that other files
 * link to, so they must stand after the definitions of the shared methods.
 */
#include "framework/Values.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <functional>
#include <stdexcept>

namespace values {

template <class Each>
Vector2 each(Vector2 v, Each each) {
  return {each(v.X), each(v.Y)};
}
template <class Each>
Vector3 each(Vector3 v, Each each) {
  return {each(v.X), each(v.Y), each(v.Z)};
}

float sum(Vector2 v) { return v.X + v.Y; }
float sum(Vector3 v) { return v.X + v.Y + v.Z; }

float clamp(float value, float min, float max) { return value < min ? min : value > max ? max : value; }
Vector2 clamp(Vector2 v, Vector2 min, Vector2 max) {
  return {clamp(v.X, min.X, max.X), clamp(v.Y, min.Y, max.Y)};
}
Vector3 clamp(Vector3 v, Vector3 min, Vector3 max) {
  return {clamp(v.X, min.X, max.X), clamp(v.Y, min.Y, max.Y), clamp(v.Z, min.Z, max.Z)};
}

// The strict > lets the earlier axis win a tie: (2, 5, 5) gives 1.
int largest(Vector2 v) { return v.Y > v.X ? 1 : 0; }
int largest(Vector3 v) { return v.Z > std::max(v.X, v.Y) ? 2 : v.Y > v.X ? 1 : 0; }
// With <= the later axis wins a tie: (1, 1, 3) gives 1.
int smallest(Vector2 v) { return v.Y <= v.X ? 1 : 0; }
int smallest(Vector3 v) { return v.Z <= std::min(v.X, v.Y) ? 2 : v.Y <= v.X ? 1 : 0; }

float& at(Vector2& v, int axis) { return axis == 0 ? v.X : v.Y; }
float& at(Vector3& v, int axis) { return axis == 0 ? v.X : axis == 1 ? v.Y : v.Z; }

// Adding the half in single precision decides for the numbers next to it.
float round(float value) {
  // Halves go to the even neighbour: 2.5 gives 2 * round(1.25) = 2, and 3.5 gives 2 * round(1.75)
  // = 4.
  if (std::abs(value - std::trunc(value)) == 0.5f) return 2 * std::round(value / 2);
  return value >= 0 ? std::floor(value + 0.5f) : std::ceil(value - 0.5f);
}

}  // namespace values

template <class Vector>
float Components<Vector>::LengthSquared() const {
  return Dot(self());
}

template <class Vector>
float Components<Vector>::Length() const {
  return std::sqrt(LengthSquared());
}

template <class Vector>
float Components<Vector>::DistanceSquaredTo(Vector to) const {
  return (to - self()).LengthSquared();
}

template <class Vector>
float Components<Vector>::DistanceTo(Vector to) const {
  return (to - self()).Length();
}

template <class Vector>
float Components<Vector>::Dot(Vector with) const {
  return values::sum(self() * with);
}

template <class Vector>
Vector Components<Vector>::Normalized() const {
  float length = Length();
  // Without the test, a zero vector would be divided by 0 and turn into NaN.
  return length == 0 ? Vector() : self() / length;
}

template <class Vector>
bool Components<Vector>::IsNormalized() const {
  // Spares the root; near 1 the square is off by about twice as much as the length.
  return std::abs(LengthSquared() - 1) < 0.000001f;
}

template <class Vector>
Vector Components<Vector>::DirectionTo(Vector to) const {
  return (to - self()).Normalized();
}

template <class Vector>
Vector Components<Vector>::LimitLength(float length) const {
  float present = Length();
  // Only shortens: (3, 4) limited to 1 becomes (0.6, 0.8), while (0.3, 0.4) stays.
  return present > 0 && present > length ? self() / present * length : self();
}

template <class Vector>
Vector Components<Vector>::MoveToward(Vector to, float delta) const {
  float distance = DistanceTo(to);
  // Lands on the goal rather than beyond it: with delta 3, a place at 9 on the way to 10 becomes
  // 10. The second test keeps a distance of almost nothing out of the division.
  return distance <= delta || distance < 0.000001f ? to : self() + (to - self()) / distance * delta;
}

template <class Vector>
Vector Components<Vector>::Lerp(Vector to, float part) const {
  return self() + (to - self()) * values::clamp(part, 0, 1);
}

template <class Vector>
Vector Components<Vector>::Clamp(Vector min, Vector max) const {
  return values::clamp(self(), min, max);
}

template <class Vector>
Vector Components<Vector>::Slide(Vector normal) const {
  // Takes away the part along the normal, which must have length 1: (3, 4) with the normal (0, 1)
  // leaves (3, 0).
  return self() - normal * Dot(normal);
}

template <class Vector>
Vector Components<Vector>::Abs() const {
  return values::each(self(), [](float c) { return std::abs(c); });
}

template <class Vector>
Vector Components<Vector>::Ceil() const {
  return values::each(self(), [](float c) { return std::ceil(c); });
}

template <class Vector>
Vector Components<Vector>::Floor() const {
  return values::each(self(), [](float c) { return std::floor(c); });
}

template <class Vector>
Vector Components<Vector>::Round() const {
  return values::each(self(), values::round);
}

template <class Vector>
Vector Components<Vector>::Sign() const {
  return values::each(self(), [](float c) { return c >= 0 ? 1.f : -1.f; });
}

template <class Vector>
Vector Components<Vector>::Inverse() const {
  return values::each(self(), [](float c) { return 1 / c; });
}

template <class Vector>
int Components<Vector>::largest() const {
  return values::largest(self());
}

template <class Vector>
int Components<Vector>::smallest() const {
  return values::smallest(self());
}

template <class Vector>
float& Components<Vector>::operator[](int index) {
  if (index < 0 || index >= Vector::Axes) throw std::out_of_range("index");
  return values::at(static_cast<Vector&>(*this), index);
}

template <class Vector>
Vector Components<Vector>::operator%(Vector by) const {
  // The divisor is a copy, so it can serve as the result: each axis is read before it is
  // overwritten. For -5 and 3 the rest is -2.
  for (int axis = 0; axis < Vector::Axes; ++axis) by[axis] = std::fmod(self()[axis], by[axis]);
  return by;
}

template <class Vector>
std::partial_ordering Components<Vector>::compare(Vector other) const {
  // NaN differs from everything, itself included, so it ends the search as unordered.
  for (int axis = 0; axis < Vector::Axes; ++axis)
    if (self()[axis] != other[axis]) return self()[axis] <=> other[axis];
  return std::partial_ordering::equivalent;
}

template <class Vector>
std::size_t Components<Vector>::GetHashCode() const {
  std::size_t hash = 0;
  for (int axis = 0; axis < Vector::Axes; ++axis) hash = hash * 31 + std::hash<float>()(self()[axis]);
  return hash;
}

template <class Vector>
std::string Components<Vector>::ToString(const char* format) const {
  std::string text;
  for (int axis = 0; axis < Vector::Axes; ++axis) {
    char number[64];
    // The format must take exactly one double; text beyond 63 characters is cut.
    std::snprintf(number, sizeof number, format, double(self()[axis]));
    text += (axis == 0 ? "(" : ", ") + std::string(number);
  }
  return text + ")";
}

template struct Components<Vector2>;
template struct Components<Vector3>;

float Vector2::Angle() const { return std::atan2(Y, X); }

// Signed, from -Pi to Pi. Both arguments grow with the two lengths, so neither vector needs to
// have length 1. From (1, 0) to (0, 1) it is Pi / 2.
float Vector2::AngleTo(Vector2 to) const { return std::atan2(Cross(to), Dot(to)); }

float Vector2::AngleToPoint(Vector2 to) const { return (to - *this).Angle(); }

Vector3 Vector3::Cross(Vector3 with) const {
  return {Y * with.Z - Z * with.Y, Z * with.X - X * with.Z, X * with.Y - Y * with.X};
}

// A length is never negative, so the angle lies between 0 and Pi and says nothing of the side.
float Vector3::AngleTo(Vector3 to) const { return std::atan2(Cross(to).Length(), Dot(to)); }

float Vector3::SignedAngleTo(Vector3 to, Vector3 axis) const {
  float angle = AngleTo(to);
  // The axis gives the side: from Right to Up the cross product is (0, 0, 1), positive along Back
  // and negative along Forward.
  return Cross(to).Dot(axis) < 0 ? -angle : angle;
}

std::string Point::ToString() const { return "(" + std::to_string(X) + ", " + std::to_string(Y) + ")"; }

Matrix Matrix::CreateRotationZ(float radians) {
  float c = std::cos(radians), s = std::sin(radians);
  return {c, -s, 0, s, c, 0};
}
