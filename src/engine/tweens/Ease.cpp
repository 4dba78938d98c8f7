#include "engine/tweens/Ease.h"

#include <cmath>

namespace engine {
namespace {
// The eases come in threes, in the order of the enumeration: in, out, and in for one half with out for the other. Each
// shape is written down once, for the first of them.
enum class Shape { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Back, Elastic, Bounce };

float Bounce(float t) {  // falls, and jumps three times lower and lower
  constexpr float height = 7.5625f, length = 2.75f;
  if (t < 1 / length) return height * t * t;
  if (t < 2 / length) return height * (t - 1.5f / length) * (t - 1.5f / length) + 0.75f;
  if (t < 2.5f / length) return height * (t - 2.25f / length) * (t - 2.25f / length) + 0.9375f;
  return height * (t - 2.625f / length) * (t - 2.625f / length) + 0.984375f;
}

float In(Shape shape, float t, float overshoot) {
  switch (shape) {
    case Shape::Sine:
      return 1 - std::cos(t * Pi / 2);
    case Shape::Quad:
      return t * t;
    case Shape::Cubic:
      return t * t * t;
    case Shape::Quart:
      return t * t * t * t;
    case Shape::Quint:
      return t * t * t * t * t;
    case Shape::Expo:
      return std::exp2(10 * (t - 1));
    case Shape::Circ:
      return 1 - std::sqrt(1 - t * t);
    case Shape::Back:
      return t * t * ((overshoot + 1) * t - overshoot);
    case Shape::Elastic:
      return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f);
    case Shape::Bounce:
      return 1 - Bounce(1 - t);
  }
  return t;
}
}  // namespace

float Eased(Ease ease, float time, float overshoot) {
  if (time <= 0) return 0;
  if (time >= 1) return 1;
  if (ease == Ease::Linear) return time;
  const int place = int(ease) - int(Ease::InSine);
  const auto shape = Shape(place / 3);
  if (place % 3 == 0) return In(shape, time, overshoot);
  if (place % 3 == 1) return 1 - In(shape, 1 - time, overshoot);
  if (shape == Shape::Back) overshoot *= 1.525f;  // half the way needs more to go as far
  return time < 0.5f ? In(shape, 2 * time, overshoot) / 2 : 1 - In(shape, 2 - 2 * time, overshoot) / 2;
}
}  // namespace engine
