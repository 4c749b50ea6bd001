/*
 * Gives the game its small value types: vectors, integer points and rectangles, colours, a flat
 * transform and a few number helpers. Both vectors inherit their common methods from Components,
 * which reaches back to them through self() and has most of its bodies in Values.cpp, while the
 * arithmetic operators are constexpr and stand here. World places are Vector3 and become picture
 * places through standing() or lying(). Constants of a class's own type are declared inside it and
 * defined further down, where the type is complete.
 */
#pragma once

#include <compare>
#include <string>

#include "framework/Numbers.h"

// The ground's axes: X across, Z down. Y is the height above it.
enum class Axis : unsigned char { X, Z };
enum class SpriteEffects : unsigned char { None, FlipHorizontally, FlipVertically };  // 3 is both

// What an update is told: how long it stands for.
struct GameTime {
  // Both fields state the same span: 17 ms is 0.017 s, about a sixtieth of a second. Whoever sets
  // one has to set the other.
  int ms = 17;
  float seconds = 0.017f;
};

// What both sorts of vectors can tell of themselves. Everything is worked out in single precision.
template <class Vector>
struct Components {
  // Vector is the type that derives from this, as in Vector2 : Components<Vector2>. A further
  // vector type would need its own Axes and Axis, overloads in the namespace values and an
  // explicit instantiation in Values.cpp, or its calls would not build.
  float Length() const;
  float LengthSquared() const;
  float DistanceTo(Vector to) const;
  float DistanceSquaredTo(Vector to) const;
  float Dot(Vector with) const;
  Vector Normalized() const;  // zero stays zero
  bool IsNormalized() const;
  Vector DirectionTo(Vector to) const;  // of length 1; zero if it is there already
  // A diagonal (1, 1) comes out at the default as about (0.71, 0.71), so it is no longer than a
  // straight (1, 0).
  Vector LimitLength(float length = 1) const;
  // The delta is the longest way taken in one call, not a share of the distance as in Lerp.
  Vector MoveToward(Vector to, float delta) const;
  Vector Lerp(Vector to, float part) const;  // never beyond its ends
  Vector Clamp(Vector min, Vector max) const;
  Vector Slide(Vector normal) const;
  Vector Abs() const;
  Vector Ceil() const;
  Vector Floor() const;
  Vector Round() const;  // halves to the even neighbour
  Vector Sign() const;   // 1 or -1 for each; 1 for 0
  Vector Inverse() const;
  // The auto leaves the return type open until the method is used. Vector is still incomplete when
  // this base is instantiated, so Vector::Axis could not be named in the declaration.
  auto MaxAxisIndex() const { return typename Vector::Axis(largest()); }   // the first one of several
  auto MinAxisIndex() const { return typename Vector::Axis(smallest()); }  // the last one
  float& operator[](int index);                                            // throws if there is no such axis
  // Works on a copy, so that a const vector goes through the same bounds check.
  float operator[](int index) const { return Vector(self())[index]; }
  Vector operator%(Vector by) const;  // each with the sign it had
  Vector operator%(float by) const { return *this % Vector(by); }
  std::partial_ordering compare(Vector other) const;  // the first axis that differs decides
  // Gives <, <=, > and >=: (1, 9) < (2, 0), as X decides. Equality comes from each vector's own
  // operator==, because a handwritten <=> does not bring one along.
  friend std::partial_ordering operator<=>(const Vector& a, const Vector& b) { return a.compare(b); }
  std::size_t GetHashCode() const;
  std::string ToString(const char* format = "%g") const;  // "(1, 2.5)"

 private:
  int largest() const;
  int smallest() const;
  // The cast holds only while the deriving class passes itself as Vector.
  const Vector& self() const { return static_cast<const Vector&>(*this); }
};

// A place or a size in a picture.
struct Vector2 : Components<Vector2> {
  // Inside the class this hides the Axis of the ground, which has no Y. The numbers match the
  // indices of operator[].
  enum class Axis { X, Y };
  static constexpr int Axes = 2;

  float X = 0, Y = 0;

  static const Vector2 Zero, One, Inf, Up, Down, Left, Right;

  constexpr Vector2() = default;
  // Different number types go in and are cast, so that ints and doubles may stand in braces
  // without a narrowing error.
  template <class A, class B>
  constexpr Vector2(A x, B y) : X(float(x)), Y(float(y)) {}
  // Being explicit, it keeps a lone number from becoming a vector unnoticed: Vector2(3) is (3, 3).
  constexpr explicit Vector2(float both) : X(both), Y(both) {}

  // Positive if the other points clockwise of this one on the screen, negative if
  // counterclockwise, 0 if they lie on one line: (1, 0) with (0, 1) gives 1.
  float Cross(Vector2 with) const { return X * with.Y - Y * with.X; }
  float Angle() const;
  float AngleTo(Vector2 to) const;       // between the two directions
  // Unlike AngleTo, it takes both as places: from (1, 1) to (1, 3) the way is (0, 2), so the angle
  // is Pi / 2.
  float AngleToPoint(Vector2 to) const;  // of the way from here to there
  float Aspect() const { return X / Y; }
  static float Distance(Vector2 a, Vector2 b) { return a.DistanceTo(b); }
  // This static form would hide the inherited Lerp, which the using declaration brings back; the
  // qualified call picks the inherited one.
  static Vector2 Lerp(Vector2 a, Vector2 b, float part) { return a.Components::Lerp(b, part); }
  using Components::Lerp;

  // Exact, without a tolerance: results of different calculations may differ in the last bit.
  constexpr bool operator==(Vector2 other) const { return X == other.X && Y == other.Y; }
};

// A place in the world, a speed (an update), or a size in pixels of the art, which are 4 units long.
struct Vector3 : Components<Vector3> {
  // Height is index 1 here, so Z is 2, unlike in the outer Axis, where Z is 1.
  enum class Axis { X, Y, Z };
  static constexpr int Axes = 3;

  float X = 0, Y = 0, Z = 0;

  static const Vector3 Zero, One, Inf, Up, Down, Left, Right, Forward, Back;
  static const Vector3 ModelLeft, ModelRight, ModelTop, ModelBottom, ModelFront, ModelRear;

  constexpr Vector3() = default;
  template <class A, class B, class C>
  constexpr Vector3(A x, B y, C z) : X(float(x)), Y(float(y)), Z(float(z)) {}
  constexpr explicit Vector3(float all) : X(all), Y(all), Z(all) {}

  // The order matters: swapping the two turns the result around. It is (0, 0, 1) for Right and Up,
  // and zero for parallel vectors.
  Vector3 Cross(Vector3 with) const;
  float AngleTo(Vector3 to) const;
  float SignedAngleTo(Vector3 to, Vector3 axis) const;

  constexpr bool operator==(Vector3 other) const { return X == other.X && Y == other.Y && Z == other.Z; }
};

constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.X + b.X, a.Y + b.Y}; }
constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.X - b.X, a.Y - b.Y}; }
// Subtracting from zero keeps an axis of 0 at +0, where a minus sign would give -0. So -(1, 0) has
// the angle Pi, not -Pi.
constexpr Vector2 operator-(Vector2 a) { return Vector2() - a; }
// Axis by axis, not a dot product: (2, 3) * (4, 5) is (8, 15), and Dot then sums it to 23.
constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.X * b.X, a.Y * b.Y}; }
constexpr Vector2 operator*(Vector2 a, float by) { return {a.X * by, a.Y * by}; }
constexpr Vector2 operator*(float by, Vector2 a) { return a * by; }
constexpr Vector2 operator/(Vector2 a, Vector2 b) { return {a.X / b.X, a.Y / b.Y}; }
constexpr Vector2 operator/(Vector2 a, float by) { return {a.X / by, a.Y / by}; }
constexpr Vector2& operator+=(Vector2& a, Vector2 b) { return a = a + b; }
constexpr Vector2& operator-=(Vector2& a, Vector2 b) { return a = a - b; }
constexpr Vector2& operator*=(Vector2& a, float by) { return a = a * by; }
constexpr Vector2& operator/=(Vector2& a, float by) { return a = a / by; }

constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z}; }
constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z}; }
constexpr Vector3 operator-(Vector3 a) { return Vector3() - a; }
constexpr Vector3 operator*(Vector3 a, Vector3 b) { return {a.X * b.X, a.Y * b.Y, a.Z * b.Z}; }
constexpr Vector3 operator*(Vector3 a, float by) { return {a.X * by, a.Y * by, a.Z * by}; }
constexpr Vector3 operator*(float by, Vector3 a) { return a * by; }
constexpr Vector3 operator/(Vector3 a, Vector3 b) { return {a.X / b.X, a.Y / b.Y, a.Z / b.Z}; }
// Dividing by 0 raises nothing; the axes become infinite or NaN, which is why Normalized tests the
// length first.
constexpr Vector3 operator/(Vector3 a, float by) { return {a.X / by, a.Y / by, a.Z / by}; }
constexpr Vector3& operator+=(Vector3& a, Vector3 b) { return a = a + b; }
constexpr Vector3& operator-=(Vector3& a, Vector3 b) { return a = a - b; }
constexpr Vector3& operator*=(Vector3& a, float by) { return a = a * by; }
constexpr Vector3& operator/=(Vector3& a, float by) { return a = a / by; }

// A builtin of GCC and Clang that counts as a constant expression, which the constexpr vectors
// below need.
inline constexpr float Infinite = __builtin_inff();
// On the screen Y grows downwards, in the world upwards.
inline constexpr Vector2 Vector2::Zero{0, 0}, Vector2::One{1, 1}, Vector2::Inf{Infinite, Infinite};
// Adding Up lowers Y: (5, 50) + Up * 10 is (5, 40).
inline constexpr Vector2 Vector2::Up{0, -1}, Vector2::Down{0, 1}, Vector2::Left{-1, 0}, Vector2::Right{1, 0};
inline constexpr Vector3 Vector3::Zero{0, 0, 0}, Vector3::One{1, 1, 1},
    Vector3::Inf{Infinite, Infinite, Infinite};
inline constexpr Vector3 Vector3::Up{0, 1, 0}, Vector3::Down{0, -1, 0};
inline constexpr Vector3 Vector3::Left{-1, 0, 0}, Vector3::Right{1, 0, 0};
// Z grows towards the lower edge of the picture, as lying() shows, so Forward leads up the screen
// and Back down.
inline constexpr Vector3 Vector3::Forward{0, 0, -1}, Vector3::Back{0, 0, 1};
// As a figure that faces us would say.
inline constexpr Vector3 Vector3::ModelLeft = Right, Vector3::ModelRight = Left, Vector3::ModelTop = Up;
// These copy the directions above, which therefore have to be defined first.
inline constexpr Vector3 Vector3::ModelBottom = Down, Vector3::ModelFront = Back,
                         Vector3::ModelRear = Forward;

struct Point {
  int X = 0, Y = 0;

  static const Point Zero;

  // Equal points hash alike, but not only they: (3, 1) gives 3 ^ 4 = 7, and so does (7, 0).
  constexpr int GetHashCode() const { return X ^ (Y << 2); }
  std::string ToString() const;  // "(3, -4)"
  constexpr bool operator==(const Point&) const = default;
};
inline constexpr Point Point::Zero;

// The left and the top edge belong to it, the right and the bottom one don't.
struct Rectangle {
  int X = 0, Y = 0, Width = 0, Height = 0;

  constexpr int Left() const { return X; }
  constexpr int Top() const { return Y; }
  // Summed as double, which holds the sum of two ints exactly, where an int could overflow before
  // toInt sees it.
  constexpr int Right() const { return toInt(double(X) + Width); }
  constexpr int Bottom() const { return toInt(double(Y) + Height); }

  // To share an edge is not enough.
  constexpr bool Intersects(Rectangle other) const {
    // Both axes must overlap. {0, 0, 10, 10} and {10, 0, 5, 5} only share an edge: 10 < 10 fails.
    return overlap(X, Width, other.X, other.Width) && overlap(Y, Height, other.Y, other.Height);
  }
  constexpr bool Contains(int x, int y) const { return x >= X && x < Right() && y >= Y && y < Bottom(); }
  constexpr bool Contains(Point p) const { return Contains(p.X, p.Y); }
  // The lower right corner is tested like a point, so it must lie inside, not on the edge: {0, 0,
  // 10, 10} holds {2, 2, 7, 7} but not {2, 2, 8, 8}.
  constexpr bool Contains(Rectangle r) const { return Contains(r.X, r.Y) && Contains(r.Right(), r.Bottom()); }

  constexpr bool operator==(const Rectangle&) const = default;

 private:
  // Sizes below zero reach the other way.
  static constexpr bool overlap(long a, long aSize, long b, long bSize) {
    // A size below zero moves the start instead of the end: a = 10 with aSize = -4 covers 6 to 10.
    // A size of 0 still overlaps if its place lies strictly inside the other.
    long aEnd = a + (aSize > 0 ? aSize : 0), bEnd = b + (bSize > 0 ? bSize : 0);
    return bEnd > a + (aSize < 0 ? aSize : 0) && b + (bSize < 0 ? bSize : 0) < aEnd;
  }
};

// Channels from 0 to 255. They may leave that range and come back: only drawing holds them to it.
struct Color {
  // The default is black with an alpha of 0, while the constructor with three channels makes an
  // opaque colour.
  int R = 0, G = 0, B = 0, A = 0;

  constexpr Color() = default;
  constexpr Color(int r, int g, int b, int a = 255) : R(r), G(g), B(b), A(a) {}
  // For example, 0xFF8000FF gives 255, 128, 0 and 255. Being explicit, it keeps a plain number
  // from passing for a colour.
  constexpr explicit Color(unsigned hexval)  // 0xRRGGBBAA
      : Color(int(hexval >> 24), int(hexval >> 16 & 255), int(hexval >> 8 & 255), int(hexval & 255)) {}
  // All four: Color::White * 0.5f is half transparent.
  constexpr Color operator*(float by) const {
    return {toInt(float(R) * by), toInt(float(G) * by), toInt(float(B) * by), toInt(float(A) * by)};
  }
  // Compares the channels as stored: 300 and 255 are different here, even if they look alike once
  // drawn.
  constexpr bool operator==(const Color&) const = default;

  static const Color AliceBlue, AntiqueWhite, Aqua, Aquamarine, Azure, Beige, Bisque, Black, BlanchedAlmond,
      Blue, BlueViolet, Brown, Burlywood, CadetBlue, Chartreuse, Chocolate, Coral, CornflowerBlue, Cornsilk,
      Crimson, Cyan, DarkBlue, DarkCyan, DarkGoldenrod, DarkGray, DarkGreen, DarkKhaki, DarkMagenta,
      DarkOliveGreen, DarkOrange, DarkOrchid, DarkRed, DarkSalmon, DarkSeaGreen, DarkSlateBlue, DarkSlateGray,
      DarkTurquoise, DarkViolet, DeepPink, DeepSkyBlue, DimGray, DodgerBlue, Firebrick, FloralWhite,
      ForestGreen, Fuchsia, Gainsboro, GhostWhite, Gold, Goldenrod, Gray, Green, GreenYellow, Honeydew,
      HotPink, IndianRed, Indigo, Ivory, Khaki, Lavender, LavenderBlush, LawnGreen, LemonChiffon, LightBlue,
      LightCoral, LightCyan, LightGoldenrod, LightGray, LightGreen, LightPink, LightSalmon, LightSeaGreen,
      LightSkyBlue, LightSlateGray, LightSteelBlue, LightYellow, Lime, LimeGreen, Linen, Magenta, Maroon,
      MediumAquamarine, MediumBlue, MediumOrchid, MediumPurple, MediumSeaGreen, MediumSlateBlue,
      MediumSpringGreen, MediumTurquoise, MediumVioletRed, MidnightBlue, MintCream, MistyRose, Moccasin,
      NavajoWhite, NavyBlue, OldLace, Olive, OliveDrab, Orange, OrangeRed, Orchid, PaleGoldenrod, PaleGreen,
      PaleTurquoise, PaleVioletRed, PapayaWhip, PeachPuff, Peru, Pink, Plum, PowderBlue, Purple,
      RebeccaPurple, Red, RosyBrown, RoyalBlue, SaddleBrown, Salmon, SandyBrown, SeaGreen, Seashell, Sienna,
      Silver, SkyBlue, SlateBlue, SlateGray, Snow, SpringGreen, SteelBlue, Tan, Teal, Thistle, Tomato,
      Transparent, Turquoise, Violet, WebGray, WebGreen, WebMaroon, WebPurple, Wheat, White, WhiteSmoke,
      Yellow, YellowGreen;
};

// How a run of sprites is moved, turned and scaled as a whole: x' = xx * x + xy * y + x0, y' alike.
struct Matrix {
  // The defaults form the identity, so a fresh Matrix leaves each place where it is.
  float xx = 1, xy = 0, x0 = 0;
  float yx = 0, yy = 1, y0 = 0;

  // Z is ignored here and in CreateScale, as the transform is flat.
  static constexpr Matrix CreateTranslation(Vector3 by) { return {1, 0, by.X, 0, 1, by.Y}; }
  static constexpr Matrix CreateScale(Vector3 by) { return {by.X, 0, 0, 0, by.Y, 0}; }
  static Matrix CreateRotationZ(float radians);  // clockwise on the screen

  constexpr Vector2 operator*(Vector2 at) const {
    return {xx * at.X + xy * at.Y + x0, yx * at.X + yy * at.Y + y0};
  }
  // The right one acts first.
  friend constexpr Matrix operator*(const Matrix& a, const Matrix& b) {
    // A move by 10 times a scale of 2 has x0 = 10 and takes x = 3 to 2 * 3 + 10 = 16. The other
    // way round x0 is 2 * 10 = 20, and x = 3 becomes 26.
    return {a.xx * b.xx + a.xy * b.yx, a.xx * b.xy + a.xy * b.yy, a.xx * b.x0 + a.xy * b.y0 + a.x0,
            a.yx * b.xx + a.yy * b.yx, a.yx * b.xy + a.yy * b.yy, a.yx * b.x0 + a.yy * b.y0 + a.y0};
  }
};

struct MathHelper {
  // Log2E and Log10E are the logarithms of E to the bases 2 and 10, the factors that turn a
  // natural logarithm into those.
  static constexpr float E = 2.7182817f, Log2E = 1.442695f, Log10E = 0.4342945f;
  static constexpr float Pi = 3.1415927f, TwoPi = 6.2831855f, PiOver2 = 1.5707964f, PiOver4 = 0.7853982f;
  static constexpr float ToRadians(float degrees) { return degrees * 0.017453292f; }
  static constexpr float ToDegrees(float radians) { return radians * 57.2957763671875f; }
  // Lerp(2, 6, 1.5f) is 8, where the Lerp of the vectors would stop at 6.
  static constexpr float Lerp(float a, float b, float part) { return a + (b - a) * part; }  // also beyond
  static constexpr float Clamp(float value, float min, float max) {
    // With min above max the first test decides: Clamp(5, 10, 0) is 0, while values::clamp, which
    // asks for min first, gives 10.
    return value > max ? max : value < min ? min : value;
  }
};

// One rule for both axes: its X or its Z.
constexpr float& along(Vector3& v, Axis axis) { return axis == Axis::X ? v.X : v.Z; }
// For reading from a const vector; the one above gives a reference, so along(v, axis) += 1 moves
// the vector itself.
constexpr float along(const Vector3& v, Axis axis) { return axis == Axis::X ? v.X : v.Z; }

// Where a thing that reaches `size` pixels of the art to either side stands beside the wall.
constexpr float pushedOut(float at, float size, Rectangle wall, Axis axis) {
  // The wall lies on the ground, so its Y and Height stand for the world's Z.
  float start = float(axis == Axis::X ? wall.X : wall.Y);
  float length = float(axis == Axis::X ? wall.Width : wall.Height);
  // The half it stands in decides the side, and the very middle counts as the start. For a wall
  // from 100 to 150 and a size of 10, 130 goes to 150 + 20 = 170 and 120 goes to 100 - 20 = 80.
  return at > start + length / 2 ? start + length + size * 2 : start - size * 2;
}

// Where a thing is drawn: one that stands rises with its height, one that lies keeps to the ground.
constexpr Vector2 standing(Vector3 at) { return {at.X, at.Z - at.Y}; }
// For (10, 5, 30) this gives (10, 30) and standing() gives (10, 25); at a height of 0 both agree.
constexpr Vector2 lying(Vector3 at) { return {at.X, at.Z}; }

// Being inline, each colour has one definition that all files including this header share.
inline constexpr Color Color::AliceBlue{240, 248, 255};
inline constexpr Color Color::AntiqueWhite{250, 235, 215};
// The same value as Cyan, so the two compare equal; so do Fuchsia and Magenta, and Green and Lime.
inline constexpr Color Color::Aqua{0, 255, 255};
inline constexpr Color Color::Aquamarine{127, 255, 212};
inline constexpr Color Color::Azure{240, 255, 255};
inline constexpr Color Color::Beige{245, 245, 220};
inline constexpr Color Color::Bisque{255, 228, 196};
inline constexpr Color Color::Black{0, 0, 0};
inline constexpr Color Color::BlanchedAlmond{255, 235, 205};
inline constexpr Color Color::Blue{0, 0, 255};
inline constexpr Color Color::BlueViolet{138, 43, 226};
inline constexpr Color Color::Brown{165, 42, 42};
inline constexpr Color Color::Burlywood{222, 184, 135};
inline constexpr Color Color::CadetBlue{95, 158, 160};
inline constexpr Color Color::Chartreuse{127, 255, 0};
inline constexpr Color Color::Chocolate{210, 105, 30};
inline constexpr Color Color::Coral{255, 127, 80};
inline constexpr Color Color::CornflowerBlue{100, 149, 237};
inline constexpr Color Color::Cornsilk{255, 248, 220};
inline constexpr Color Color::Crimson{220, 20, 60};
inline constexpr Color Color::Cyan{0, 255, 255};
inline constexpr Color Color::DarkBlue{0, 0, 139};
inline constexpr Color Color::DarkCyan{0, 139, 139};
inline constexpr Color Color::DarkGoldenrod{184, 134, 11};
// Darker than Gray with its 190, but lighter than WebGray with its 128.
inline constexpr Color Color::DarkGray{169, 169, 169};
inline constexpr Color Color::DarkGreen{0, 100, 0};
inline constexpr Color Color::DarkKhaki{189, 183, 107};
inline constexpr Color Color::DarkMagenta{139, 0, 139};
inline constexpr Color Color::DarkOliveGreen{85, 107, 47};
inline constexpr Color Color::DarkOrange{255, 140, 0};
inline constexpr Color Color::DarkOrchid{153, 50, 204};
inline constexpr Color Color::DarkRed{139, 0, 0};
inline constexpr Color Color::DarkSalmon{233, 150, 122};
inline constexpr Color Color::DarkSeaGreen{143, 188, 143};
inline constexpr Color Color::DarkSlateBlue{72, 61, 139};
inline constexpr Color Color::DarkSlateGray{47, 79, 79};
inline constexpr Color Color::DarkTurquoise{0, 206, 209};
inline constexpr Color Color::DarkViolet{148, 0, 211};
inline constexpr Color Color::DeepPink{255, 20, 147};
inline constexpr Color Color::DeepSkyBlue{0, 191, 255};
inline constexpr Color Color::DimGray{105, 105, 105};
inline constexpr Color Color::DodgerBlue{30, 144, 255};
inline constexpr Color Color::Firebrick{178, 34, 34};
inline constexpr Color Color::FloralWhite{255, 250, 240};
inline constexpr Color Color::ForestGreen{34, 139, 34};
inline constexpr Color Color::Fuchsia{255, 0, 255};
inline constexpr Color Color::Gainsboro{220, 220, 220};
inline constexpr Color Color::GhostWhite{248, 248, 255};
inline constexpr Color Color::Gold{255, 215, 0};
inline constexpr Color Color::Goldenrod{218, 165, 32};
// Gray, Green, Maroon and Purple have the values of X11, which differ from those of CSS; the
// latter bear the prefix Web further down.
inline constexpr Color Color::Gray{190, 190, 190};
inline constexpr Color Color::Green{0, 255, 0};
inline constexpr Color Color::GreenYellow{173, 255, 47};
inline constexpr Color Color::Honeydew{240, 255, 240};
inline constexpr Color Color::HotPink{255, 105, 180};
inline constexpr Color Color::IndianRed{205, 92, 92};
inline constexpr Color Color::Indigo{75, 0, 130};
inline constexpr Color Color::Ivory{255, 255, 240};
inline constexpr Color Color::Khaki{240, 230, 140};
inline constexpr Color Color::Lavender{230, 230, 250};
inline constexpr Color Color::LavenderBlush{255, 240, 245};
inline constexpr Color Color::LawnGreen{124, 252, 0};
inline constexpr Color Color::LemonChiffon{255, 250, 205};
inline constexpr Color Color::LightBlue{173, 216, 230};
inline constexpr Color Color::LightCoral{240, 128, 128};
inline constexpr Color Color::LightCyan{224, 255, 255};
inline constexpr Color Color::LightGoldenrod{250, 250, 210};
inline constexpr Color Color::LightGray{211, 211, 211};
inline constexpr Color Color::LightGreen{144, 238, 144};
inline constexpr Color Color::LightPink{255, 182, 193};
inline constexpr Color Color::LightSalmon{255, 160, 122};
inline constexpr Color Color::LightSeaGreen{32, 178, 170};
inline constexpr Color Color::LightSkyBlue{135, 206, 250};
inline constexpr Color Color::LightSlateGray{119, 136, 153};
inline constexpr Color Color::LightSteelBlue{176, 196, 222};
inline constexpr Color Color::LightYellow{255, 255, 224};
inline constexpr Color Color::Lime{0, 255, 0};
inline constexpr Color Color::LimeGreen{50, 205, 50};
inline constexpr Color Color::Linen{250, 240, 230};
inline constexpr Color Color::Magenta{255, 0, 255};
inline constexpr Color Color::Maroon{176, 48, 96};
inline constexpr Color Color::MediumAquamarine{102, 205, 170};
inline constexpr Color Color::MediumBlue{0, 0, 205};
inline constexpr Color Color::MediumOrchid{186, 85, 211};
inline constexpr Color Color::MediumPurple{147, 112, 219};
inline constexpr Color Color::MediumSeaGreen{60, 179, 113};
inline constexpr Color Color::MediumSlateBlue{123, 104, 238};
inline constexpr Color Color::MediumSpringGreen{0, 250, 154};
inline constexpr Color Color::MediumTurquoise{72, 209, 204};
inline constexpr Color Color::MediumVioletRed{199, 21, 133};
inline constexpr Color Color::MidnightBlue{25, 25, 112};
inline constexpr Color Color::MintCream{245, 255, 250};
inline constexpr Color Color::MistyRose{255, 228, 225};
inline constexpr Color Color::Moccasin{255, 228, 181};
inline constexpr Color Color::NavajoWhite{255, 222, 173};
inline constexpr Color Color::NavyBlue{0, 0, 128};
inline constexpr Color Color::OldLace{253, 245, 230};
inline constexpr Color Color::Olive{128, 128, 0};
inline constexpr Color Color::OliveDrab{107, 142, 35};
inline constexpr Color Color::Orange{255, 165, 0};
inline constexpr Color Color::OrangeRed{255, 69, 0};
inline constexpr Color Color::Orchid{218, 112, 214};
inline constexpr Color Color::PaleGoldenrod{238, 232, 170};
inline constexpr Color Color::PaleGreen{152, 251, 152};
inline constexpr Color Color::PaleTurquoise{175, 238, 238};
inline constexpr Color Color::PaleVioletRed{219, 112, 147};
inline constexpr Color Color::PapayaWhip{255, 239, 213};
inline constexpr Color Color::PeachPuff{255, 218, 185};
inline constexpr Color Color::Peru{205, 133, 63};
inline constexpr Color Color::Pink{255, 192, 203};
inline constexpr Color Color::Plum{221, 160, 221};
inline constexpr Color Color::PowderBlue{176, 224, 230};
inline constexpr Color Color::Purple{160, 32, 240};
inline constexpr Color Color::RebeccaPurple{102, 51, 153};
inline constexpr Color Color::Red{255, 0, 0};
inline constexpr Color Color::RosyBrown{188, 143, 143};
inline constexpr Color Color::RoyalBlue{65, 105, 225};
inline constexpr Color Color::SaddleBrown{139, 69, 19};
inline constexpr Color Color::Salmon{250, 128, 114};
inline constexpr Color Color::SandyBrown{244, 164, 96};
inline constexpr Color Color::SeaGreen{46, 139, 87};
inline constexpr Color Color::Seashell{255, 245, 238};
inline constexpr Color Color::Sienna{160, 82, 45};
inline constexpr Color Color::Silver{192, 192, 192};
inline constexpr Color Color::SkyBlue{135, 206, 235};
inline constexpr Color Color::SlateBlue{106, 90, 205};
inline constexpr Color Color::SlateGray{112, 128, 144};
inline constexpr Color Color::Snow{255, 250, 250};
inline constexpr Color Color::SpringGreen{0, 255, 127};
inline constexpr Color Color::SteelBlue{70, 130, 180};
inline constexpr Color Color::Tan{210, 180, 140};
inline constexpr Color Color::Teal{0, 128, 128};
inline constexpr Color Color::Thistle{216, 191, 216};
inline constexpr Color Color::Tomato{255, 99, 71};
// White with an alpha of 0. It is not equal to a default Color(), whose other channels are 0 as
// well.
inline constexpr Color Color::Transparent{255, 255, 255, 0};
inline constexpr Color Color::Turquoise{64, 224, 208};
inline constexpr Color Color::Violet{238, 130, 238};
// The four Web colours use 128 where they use a channel at all, so WebGreen is about half as
// strong as Green.
inline constexpr Color Color::WebGray{128, 128, 128};
inline constexpr Color Color::WebGreen{0, 128, 0};
inline constexpr Color Color::WebMaroon{128, 0, 0};
inline constexpr Color Color::WebPurple{128, 0, 128};
inline constexpr Color Color::Wheat{245, 222, 179};
inline constexpr Color Color::White{255, 255, 255};
inline constexpr Color Color::WhiteSmoke{245, 245, 245};
inline constexpr Color Color::Yellow{255, 255, 0};
inline constexpr Color Color::YellowGreen{154, 205, 50};
