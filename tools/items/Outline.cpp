/*
 * Reads the text of an outline into nodes and makes of them a line of points with outward normals.
 * ReadNodes parses the words, Bend puts points on the curves between smooth nodes, and Finish
 * rounds the corners and finds the normals. That order matters, since rounding needs to know the
 * directions in which the curves meet a corner. Profiles take the same path, but a half that
 * touches the axis is mirrored before and cut back afterwards. Colours are pointers into the
 * style's palette.
 */
#include "Outline.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <sstream>
#include <stdexcept>

using namespace engine;

namespace {
// A point as the text gives it. Its colour belongs to the stretch that leads from it to the next
// node.
struct Node {
  Vec2 At;
  bool IsSmooth = false;
  float Round = 0;
  const Vec3* Colour = nullptr;
};

// The part is a fraction of a full turn, counted clockwise from the top: 0.25 with a diameter of 2
// gives (1, 0).
Vec2 OnCircle(float diameter, float part) {
  return Vec2(std::sin(2 * Pi * part), std::cos(2 * Pi * part)) * (diameter / 2);
}

// Reads an outline that is given by name and measures, such as "circle 2". Empty if the name is none of these.
std::vector<Node> ReadNamed(const std::string& name, std::istringstream& text, const OutlineStyle& style) {
  std::vector<Node> nodes;
  const auto add = [&](Vec2 at, bool isSmooth = false) { nodes.push_back({at, isSmooth, style.Round}); };
  const auto number = [&] {
    float value;
    if (!(text >> value)) throw std::runtime_error("a number is missing after '" + name + "'");
    return value;
  };
  if (name == "circle") {
    const float d = number();
    // The points are already dense enough for the tolerance and marked as smooth, so they get
    // averaged normals and no rounding.
    const int n = CountChords(Pi * d, 2 * Pi, style.Tolerance);
    for (int i = 0; i < n; ++i) add(OnCircle(d, float(i) / float(n)), true);
  } else if (name == "rect") {
    const float w = number() / 2, h = number() / 2;
    for (const Vec2 corner : {Vec2(-w, -h), Vec2(w, -h), Vec2(w, h), Vec2(-w, h)}) add(corner);
  } else if (name == "polygon") {
    const int n = int(number());
    const float d = number();
    // The half step puts two points evenly beside the top, so a polygon has a flat side there.
    for (int i = 0; i < n; ++i) add(OnCircle(d, (i + 0.5f) / n));
  } else if (name == "star") {
    const int n = int(number());
    const float outer = number(), inner = number();
    // Even points lie outside and odd ones inside, beginning with a tip at the top. Five tips take
    // ten points, a tenth of a turn apart.
    for (int i = 0; i < 2 * n; ++i) add(OnCircle(i % 2 ? inner : outer, i / 2.f / n));
  } else if (name == "gear") {
    const int n = int(number());
    const float outer = number(), inner = number();
    for (int i = 0; i < n; ++i) {
      // Of the share of the turn that each tooth has, 0.58 is its foot and 0.36 its tip, which
      // leaves 0.42 for the gap at the bottom.
      add(OnCircle(inner, (i - 0.29f) / n));
      add(OnCircle(outer, (i - 0.18f) / n));
      add(OnCircle(outer, (i + 0.18f) / n));
      add(OnCircle(inner, (i + 0.29f) / n));
    }
  }
  return nodes;
}

std::vector<Node> ReadNodes(const std::string& text, const OutlineStyle& style) {
  std::istringstream stream(text);
  std::string word;
  stream >> word;
  if (auto named = ReadNamed(word, stream, style); !named.empty()) return named;
  // The first word has been consumed by now, so the text is read again from its start.
  stream = std::istringstream(text);

  std::vector<Node> nodes;
  // Holds the settings in force. L, S, R and colours change it, and each point takes a copy.
  Node next;
  next.Round = style.Round;
  while (stream >> word) {
    if (word == "L" || word == "S") {
      next.IsSmooth = word == "S";
    } else if (word == "R") {
      if (!(stream >> next.Round)) throw std::runtime_error("R without its radius");
    } else if (word == "own") {
      next.Colour = nullptr;
      if (!nodes.empty()) nodes.back().Colour = nullptr;
    } else if (const auto colour = style.Colours.find(word); colour != style.Colours.end()) {
      next.Colour = &colour->second;
      // The colour word follows the point where its stretch begins, so that point is painted too.
      // In "0 0 red 1 0 own 1 1" just the stretch from (0, 0) to (1, 0) is red.
      if (!nodes.empty()) nodes.back().Colour = next.Colour;
    } else {
      std::istringstream x(word);
      // The whole word has to be a number, so "1a" is refused rather than read as 1.
      if (!(x >> next.At.x) || !x.eof() || !(stream >> next.At.y))
        throw std::runtime_error("not a colour, nor a point: '" + word + "'");
      nodes.push_back(next);
    }
  }
  if (nodes.size() < 2) throw std::runtime_error("too few points: '" + text + "'");
  return nodes;
}

Vec2 RightOf(Vec2 direction) {
  return {direction.y, -direction.x};
}
Vec2 Turned(Vec2 v, float angle) {
  const float c = std::cos(angle), s = std::sin(angle);
  return {c * v.x - s * v.y, s * v.x + c * v.y};
}

// Puts points between the nodes where the line bends.
std::vector<Node> Bend(const std::vector<Node>& nodes, float tolerance) {
  const size_t n = nodes.size();
  // A smooth node takes the direction from its neighbour before to its neighbour after. The
  // indices wrap around, because the line is closed here.
  const auto tangent = [&](size_t i) { return glm::normalize(nodes[(i + 1) % n].At - nodes[(i + n - 1) % n].At); };
  std::vector<Node> line;
  for (size_t i = 0; i < n; ++i) {
    const Node &from = nodes[i], &to = nodes[(i + 1) % n];
    line.push_back(from);
    if (!from.IsSmooth && !to.IsSmooth) continue;
    const Vec2 chord = to.At - from.At;
    const float length = glm::length(chord);
    Vec2 start = tangent(i) * length, end = tangent((i + 1) % n) * length;
    // A corner sets no direction, so the curve begins or ends there without a bend.
    if (!from.IsSmooth) start = chord * 1.5f - end * 0.5f;
    if (!to.IsSmooth) end = chord * 1.5f - start * 0.5f;
    const float angle = AngleBetween({start, 0}, {chord, 0}) + AngleBetween({chord, 0}, {end, 0});
    const int steps = CountChords(length, glm::radians(angle), tolerance);
    // Both ends are left out: the first is in the line already, and the last is added when its own
    // turn comes.
    for (int k = 1; k < steps; ++k) {
      const float t = float(k) / steps, t2 = t * t, t3 = t2 * t;
      const Vec2 at =
          from.At * (2 * t3 - 3 * t2 + 1) + start * (t3 - 2 * t2 + t) + to.At * (3 * t2 - 2 * t3) + end * (t3 - t2);
      // The new points are smooth and have no rounding, so Finish leaves them in place.
      line.push_back({at, true, 0, from.Colour});
    }
  }
  return line;
}

// Rounds the corners off and finds the normals.
Outline Finish(const std::vector<Node>& nodes, float tolerance) {
  const std::vector<Node> line = Bend(nodes, tolerance);
  const size_t n = line.size();
  float area = 0;
  for (size_t i = 0; i < n; ++i) area += Cross(line[i].At, line[(i + 1) % n].At);
  // The sign of the area tells which way the line runs. Right of a line that runs anticlockwise is
  // outside; for a clockwise one the side flips, so a text may go either way round.
  const float side = area < 0 ? -1 : 1;

  Outline outline;
  for (size_t i = 0; i < n; ++i) {
    const Node &before = line[(i + n - 1) % n], &node = line[i], &after = line[(i + 1) % n];
    const Vec2 in = node.At - before.At, out = after.At - node.At;
    const Vec2 inNormal = RightOf(glm::normalize(in)) * side, outNormal = RightOf(glm::normalize(out)) * side;
    const float turn = std::atan2(Cross(in, out), glm::dot(in, out));
    // Bends of less than 0.3 radians, about 17 degrees, stay one point with an averaged normal.
    if (node.IsSmooth || node.Round <= 0 || std::abs(turn) < 0.3f) {
      outline.Points.push_back({node.At, glm::normalize(inNormal + outNormal), node.Colour});
      continue;
    }
    const float tangent = std::tan(std::abs(turn) / 2);
    // A rounding takes at most 0.45 of the shorter neighbouring stretch, so two on one stretch
    // cannot overlap. A right angle with radius 0.04 is cut back by 0.04, but beside a stretch of
    // 0.05 by 0.0225, and its radius shrinks to match.
    const float cut = std::min(node.Round * tangent, 0.45f * std::min(glm::length(in), glm::length(out)));
    // At an inward corner the centre of the rounding lies outside the shape, hence the negative
    // sign.
    const float radius = cut / tangent, bulge = turn * side > 0 ? radius : -radius;
    const Vec2 centre = node.At - glm::normalize(in) * cut - inNormal * bulge;
    const bool isNarrow = radius < NarrowEdge * tolerance;
    int steps = isNarrow ? 1 : CountChords(radius * std::abs(turn), std::abs(turn), tolerance);
    // An even count puts the middle point of the rounding at x = 0. A narrow edge goes from one
    // step to two.
    if (node.At.x == 0) steps += steps % 2;  // a turned shape needs its point on the axis
    for (int k = 0; k <= steps; ++k) {
      const Vec2 normal = Turned(inNormal, turn * k / steps);
      const bool isLast = k == steps;
      outline.Points.push_back(
          {centre + normal * bulge, normal, isLast ? node.Colour : before.Colour, !isLast && isNarrow});
    }
  }
  return outline;
}
}  // namespace

float Cross(Vec2 a, Vec2 b) {
  return a.x * b.y - a.y * b.x;
}

int CountChords(float length, float angle, float tolerance) {
  // Large curves get more chords than the tolerance asks for, because the eye finds every corner in them.
  const float chords = std::min(0.85f * angle + 0.04f * length / tolerance, angle / 0.15f);
  return std::max(1, int(std::lround(chords)));
}

Outline ReadOutline(const std::string& text, const OutlineStyle& style) {
  return Finish(ReadNodes(text, style), style.Tolerance);
}

Outline ReadProfile(const std::string& text, const OutlineStyle& style) {
  std::vector<Node> nodes = ReadNodes(text, style);
  // Both ends must be exactly 0 to count as lying on the axis. Otherwise the line is closed like
  // an ordinary outline.
  if (nodes.front().At.x != 0 || nodes.back().At.x != 0) return Finish(nodes, style.Tolerance);
  // The half gets its mirror image first, so that it meets the axis as the whole shape does: flat, round or pointed.
  for (size_t i = nodes.size() - 1; i-- > 1;) {
    Node mirrored = nodes[i];
    mirrored.At.x = -mirrored.At.x;
    nodes.push_back(mirrored);
  }
  Outline whole = Finish(nodes, style.Tolerance);
  // Cuts the mirrored half away again. The small margin keeps points on the axis whose x is a
  // rounding error below 0.
  std::erase_if(whole.Points, [](const Outline::Point& point) { return point.At.x < -1e-5f; });
  whole.IsClosed = false;
  return whole;
}
