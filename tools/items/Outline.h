#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Math.h"

// Colours by name. Outlines point to the colours in it, so it has to outlive them.
using Palette = std::map<std::string, engine::Vec3>;

// A rounding with a radius below this many tolerances looks like an edge that catches the light, a wider one like a
// bend.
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
    bool IsEdge = false;                   // that stretch is a narrowly rounded corner
  };
  std::vector<Point> Points;
  bool IsClosed = true;
};

// Reads a closed line from its points, as "L -1 0 1 0 S .5 1": L leads corners and S points that the line passes
// smoothly, "R radius" sets how round the next corners are, and the name of a colour paints what follows, until "own"
// ends it. Or one of "circle d", "rect w h", "polygon n d", "star n d inner-d", "gear n d inner-d". Throws if the text
// makes no sense.
Outline ReadOutline(const std::string& text, const OutlineStyle& style);

// How many chords stand for an arc of this length that turns by this angle, in radians.
int CountChords(float length, float angle, float tolerance);

// Reads half of a turned shape, right of the y axis: a line that begins and ends on the axis, or else a closed one.
Outline ReadProfile(const std::string& text, const OutlineStyle& style);

// Above 0 where b lies to the left of a.
float Cross(engine::Vec2 a, engine::Vec2 b);
