/*
 * Converts between degrees and quaternions, and blends numbers, vectors and colours. Radians exist
 * only around the glm calls. Normalized gives zero for a vector without a direction, which
 * LookRotation tests for, and each Lerp limits its t with Clamp01.
 */
#include "engine/core/Math.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

namespace engine {
Quat AngleAxis(float degrees, Vec3 axis) {
  return glm::angleAxis(glm::radians(degrees), axis);
}

Quat FromEuler(Vec3 d) {
  return AngleAxis(d.y, {0, 1, 0}) * AngleAxis(d.x, {1, 0, 0}) * AngleAxis(d.z, {0, 0, 1});
}

Vec3 ToEuler(const Quat& turn) {
  // The columns of Ry * Rx * Rz hold the angles.
  const glm::mat3 m = glm::mat3_cast(glm::normalize(turn));
  // Rounding can push this entry just past 1, where asin gives NaN.
  const float sineX = std::clamp(-m[2][1], -1.f, 1.f);
  Vec3 angles;
  angles.x = std::asin(sineX);
  if (std::abs(sineX) < 0.99999f) {
    angles.y = std::atan2(m[2][0], m[2][2]);
    angles.z = std::atan2(m[0][1], m[1][1]);
  } else {  // looking straight up or down, y and z turn about the same axis
    angles.y = std::atan2(-m[0][2], m[0][0]);
    angles.z = 0;
  }
  for (int i = 0; i < 3; ++i) {
    angles[i] = glm::degrees(angles[i]);
    // -30 becomes 330. A tiny angle such as -1e-6 rounds to 360 itself, which the next line makes
    // 0.
    if (angles[i] < 0) angles[i] += 360;
    if (angles[i] >= 360) angles[i] = 0;
  }
  return angles;
}

Quat LookRotation(Vec3 forward, Vec3 up) {
  const Vec3 z = Normalized(forward);
  if (z == Vec3(0)) return Quat(1, 0, 0, 0);
  Vec3 x = Normalized(glm::cross(up, z));
  // Here `up` is zero or parallel to z, so an axis well away from z replaces it.
  if (x == Vec3(0)) x = Normalized(glm::cross(std::abs(z.y) > 0.9f ? Vec3(0, 0, 1) : Vec3(0, 1, 0), z));
  return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

Quat RotateTowards(const Quat& from, const Quat& to, float maximalDegrees) {
  // q and -q are the same rotation, so the sign is dropped to measure the shorter way.
  const float cosine = std::min(std::abs(glm::dot(from, to)), 1.f);
  const float angle = glm::degrees(2 * std::acos(cosine));
  return angle <= maximalDegrees ? to : glm::slerp(from, to, maximalDegrees / angle);
}

Vec3 Normalized(Vec3 v) {
  const float length = glm::length(v);
  return length > 1e-5f ? v / length : Vec3(0);
}

float AngleBetween(Vec3 a, Vec3 b) {
  const float lengths = glm::length(a) * glm::length(b);
  return lengths < 1e-15f ? 0 : glm::degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.f, 1.f)));
}

float Clamp01(float value) {
  return std::clamp(value, 0.f, 1.f);
}
float Lerp(float a, float b, float t) {
  return a + (b - a) * Clamp01(t);
}
Vec3 Lerp(Vec3 a, Vec3 b, float t) {
  return a + (b - a) * Clamp01(t);
}

double RoundHalfEven(double value) {
  const double below = std::floor(value), rest = value - below;
  if (rest != 0.5) return rest < 0.5 ? below : below + 1;
  // 2.5 gives 2 and 3.5 gives 4. -2.5 has the odd floor -3, so it gives -2.
  return std::fmod(below, 2) == 0 ? below : below + 1;
}

std::array<uint8_t, 4> Colour::Bytes() const {
  const auto byte = [](float part) { return uint8_t(Clamp01(part) * 255 + 0.5f); };
  return {byte(R), byte(G), byte(B), byte(A)};
}
Colour Lerp(Colour a, Colour b, float t) {
  return {Lerp(a.R, b.R, t), Lerp(a.G, b.G, t), Lerp(a.B, b.B, t), Lerp(a.A, b.A, t)};
}
Colour Lerp(const std::vector<Colour>& colours, float t) {
  // Needs at least one colour. With three, t = 0.75 gives 1.5: halfway between the second and the
  // third.
  const float at = Clamp01(t) * float(colours.size() - 1);
  const size_t first = size_t(at);
  return Lerp(colours[first], colours[std::min(first + 1, colours.size() - 1)], at - float(first));
}

void Bounds::Add(Vec3 point) {
  Min = glm::min(Min, point);
  Max = glm::max(Max, point);
}
void Bounds::Add(const Bounds& other) {
  // The corners of an empty box are huge (1e30) and would spoil this one.
  if (other.IsEmpty()) return;
  Add(other.Min);
  Add(other.Max);
}
}  // namespace engine
