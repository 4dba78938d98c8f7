#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Math.h"

// Colours by name. What is painted points into it.
using Palette = std::map<std::string, engine::Vec3>;

// Roundings below this many tolerances look like an edge that catches the light, wider ones like a bend.
constexpr float NarrowEdge = 10;

struct OutlineStyle {
  const Palette& Colours;
  float Round = 0.04f;      // radius of the corners that name none
  float Tolerance = 0.01f;  // a detail of this size is not seen
};

// A line on paper, from which solids are turned or cut out.
struct Outline {
  struct Point {
    engine::Vec2 At;
    engine::Vec2 Normal;                   // outwards
    const engine::Vec3* Colour = nullptr;  // of the stretch up to the next point; null where the text names none
    bool IsEdge = false;                   // that stretch is what a narrow rounding made of a corner
  };
  std::vector<Point> Points;
  bool IsClosed = true;
};

// Reads a closed line from its points, as "L -1 0 1 0 S .5 1": L leads corners and S points that the line passes
// smoothly, "R radius" sets how round the next corners are, and the name of a colour paints what follows, until "own"
// ends it. Or one of "circle d", "rect w h", "polygon n d", "star n d inner-d", "gear n d inner-d". Throws where the
// text makes no sense.
Outline ReadOutline(const std::string& text, const OutlineStyle& style);

// How many chords stand for a bow of this length that turns by this angle.
int CountChords(float length, float angle, float tolerance);

// Reads half of a turned shape, right of the y axis: a line that begins and ends on the axis, or else a closed one.
Outline ReadProfile(const std::string& text, const OutlineStyle& style);

// Above 0 where b lies to the left of a.
float Cross(engine::Vec2 a, engine::Vec2 b);
