#pragma once
#include <array>
#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <vector>

// The world: x right, y up, z away from the viewer (left-handed). Angles are degrees.
namespace engine {
using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

constexpr float Pi = 3.14159265358979f;

// The rotation that turns about z first, then about x, then about y.
Quat FromEuler(Vec3 degrees);
// The angles, each from 0 to below 360, that FromEuler turns back into the same rotation.
Vec3 ToEuler(const Quat& turn);
// The rotation that looks along `forward` with its top towards `up`.
Quat LookRotation(Vec3 forward, Vec3 up = {0, 1, 0});
Quat AngleAxis(float degrees, Vec3 axis);
// Turns `from` towards `to` by at most that many degrees.
Quat RotateTowards(const Quat& from, const Quat& to, float maximalDegrees);
// The unit vector, or zero for vectors too short to have a direction.
Vec3 Normalized(Vec3 v);
float AngleBetween(Vec3 a, Vec3 b);

float Clamp01(float value);
// The value between a (t = 0) and b (t = 1). Other values of t are cut off at 0 and 1.
float Lerp(float a, float b, float t);
Vec3 Lerp(Vec3 a, Vec3 b, float t);
// Rounds halves to the even neighbour.
double RoundHalfEven(double value);

struct Colour {
  float R = 1, G = 1, B = 1, A = 1;
  bool operator==(const Colour&) const = default;
  Colour WithAlpha(float alpha) const { return {R, G, B, alpha}; }
  // Each part from 0 to 255, in the order in which graphics cards want them.
  std::array<uint8_t, 4> Bytes() const;
};
Colour Lerp(Colour a, Colour b, float t);
// The colour at `t` between the first of these colours (0) and the last one (1), which are evenly spaced.
Colour Lerp(const std::vector<Colour>& colours, float t);

// A rectangle by its lower left corner and its size.
struct Rect {
  float X = 0, Y = 0, Width = 0, Height = 0;
  bool operator==(const Rect&) const = default;
  float Right() const { return X + Width; }
  float Top() const { return Y + Height; }
  Vec2 Centre() const { return {X + Width / 2, Y + Height / 2}; }
  bool Contains(Vec2 p) const { return p.x >= X && p.x < Right() && p.y >= Y && p.y < Top(); }
};

// An axis-aligned box; empty until something is added.
struct Bounds {
  Vec3 Min{1e30f}, Max{-1e30f};
  bool IsEmpty() const { return Min.x > Max.x; }
  Vec3 Centre() const { return (Min + Max) * 0.5f; }
  Vec3 Size() const { return IsEmpty() ? Vec3(0) : Max - Min; }
  void Add(Vec3 point);
  void Add(const Bounds& other);
};
}  // namespace engine
