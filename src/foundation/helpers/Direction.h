#pragma once
#include <array>

#include "engine/core/Math.h"
#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// Clockwise from the top; y grows upwards.
enum class Direction { None, Up, UpRight, Right, DownRight, Down, DownLeft, Left, UpLeft };

class DirectionExtensions {
 public:
  using enum Direction;
  static constexpr std::array AllDirections = {Up, UpRight, Right, DownRight, Down, DownLeft, Left, UpLeft};
  static constexpr std::array OrthogonalDirections = {Up, Right, Down, Left};
  static constexpr std::array DiagonalDirections = {UpRight, DownRight, DownLeft, UpLeft};

  // One step on a grid: diagonals are longer than 1. Zero for None.
  static glm::ivec2 Step(Direction direction);
  static Vec3 Vector3(Direction direction) { return Vec3(Step(direction), 0); }
  // The direction of a straight or exactly diagonal way of any length, else None.
  static Direction FindDirection(glm::ivec2 way);

  static Direction Opposite(Direction direction);
  static Direction HorizontalMirror(Direction direction);  // up and down change places
  static Direction VerticalMirror(Direction direction);    // left and right change places
  static Direction HorizontalComponent(Direction direction);
  static Direction VerticalComponent(Direction direction);
  static bool IsVertical(Direction direction) { return direction == Up || direction == Down; }
  static bool IsHorizontal(Direction direction) { return direction == Right || direction == Left; }
  // Degrees from Right, counter-clockwise, above -180.
  static int Angle(Direction direction);
  // The place among OrthogonalDirections, or -1.
  static int OrthogonalIndex(Direction direction);
};
}  // namespace game

template <>
struct engine::EnumNames<game::Direction> {
  static constexpr std::string_view Names[] = {"None", "Up",       "UpRight", "Right", "DownRight",
                                               "Down", "DownLeft", "Left",    "UpLeft"};
};
