#include "foundation/helpers/Direction.h"

#include <cstdlib>

namespace game {
namespace {
int Sign(int value) {
  return (value > 0) - (value < 0);
}
}  // namespace

glm::ivec2 DirectionExtensions::Step(Direction direction) {
  static constexpr glm::ivec2 steps[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};
  const auto index = size_t(direction);
  return steps[index < std::size(steps) ? index : 0];
}

Direction DirectionExtensions::FindDirection(glm::ivec2 way) {
  if (way.x && way.y && std::abs(way.x) != std::abs(way.y)) return None;
  static constexpr Direction directions[3][3] = {
      {DownLeft, Left, UpLeft}, {Down, None, Up}, {DownRight, Right, UpRight}};
  return directions[Sign(way.x) + 1][Sign(way.y) + 1];
}

Direction DirectionExtensions::Opposite(Direction direction) {
  return FindDirection(-Step(direction));
}
Direction DirectionExtensions::HorizontalMirror(Direction direction) {
  return FindDirection(Step(direction) * glm::ivec2(1, -1));
}
Direction DirectionExtensions::VerticalMirror(Direction direction) {
  return FindDirection(Step(direction) * glm::ivec2(-1, 1));
}
Direction DirectionExtensions::HorizontalComponent(Direction direction) {
  return FindDirection({Step(direction).x, 0});
}
Direction DirectionExtensions::VerticalComponent(Direction direction) {
  return FindDirection({0, Step(direction).y});
}

int DirectionExtensions::Angle(Direction direction) {
  static constexpr int angles[] = {0, 90, 45, 0, -45, -90, -135, 180, 135};
  const auto index = size_t(direction);
  return angles[index < std::size(angles) ? index : 0];
}
int DirectionExtensions::OrthogonalIndex(Direction direction) {
  for (size_t i = 0; i < OrthogonalDirections.size(); ++i)
    if (OrthogonalDirections[i] == direction) return int(i);
  return -1;
}
}  // namespace game
