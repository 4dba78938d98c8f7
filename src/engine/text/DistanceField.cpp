/*
 * Draws a shape, given as straight pieces of outline, into a picture of bytes that tell how far
 * each pixel is from the edge. One pass counts turns of the outline to tell inside from outside,
 * and another finds the distance to the nearest piece. Where strokes overlap, the pieces inside
 * the shape are dropped between the two, so that they do not count as edges.
 */
#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace engine {
namespace {
// How often the outline runs around a point.
int TurnsAround(const std::vector<OutlinePiece>& outline, Vec2 point) {
  int turns = 0;
  // Counts crossings to the left of the point, upward as 1 and downward as -1. Only one end of a
  // piece counts as on the line, so a corner is not counted twice, and level pieces drop out
  // before the division.
  for (const auto& [from, to] : outline)
    if ((from.y <= point.y) != (to.y <= point.y) &&
        from.x + (point.y - from.y) / (to.y - from.y) * (to.x - from.x) < point.x)
      turns += to.y > from.y ? 1 : -1;
  return turns;
}

// Removes the pieces of outline that lie inside the shape, as overlapping strokes leave them.
void DropInnerPieces(std::vector<OutlinePiece>& outline) {
  // The test needs the full outline, while erase_if is changing the other one.
  const std::vector<OutlinePiece> all = outline;
  std::erase_if(outline, [&](const OutlinePiece& piece) {
    const Vec2 middle = (piece.From + piece.To) * 0.5f, along = piece.To - piece.From;
    const Vec2 aside = Vec2(-along.y, along.x) * (0.02f / std::max(std::hypot(along.x, along.y), 1e-6f));
    return TurnsAround(all, middle + aside) != 0 && TurnsAround(all, middle - aside) != 0;
  });
}
}  // namespace

DistanceField DistanceField::Draw(std::vector<OutlinePiece> outline, float weight) {
  DistanceField field;
  if (outline.empty()) return field;
  Vec2 low = outline[0].From, high = low;
  for (const OutlinePiece& piece : outline) {
    low = glm::min(low, glm::min(piece.From, piece.To));
    high = glm::max(high, glm::max(piece.From, piece.To));
  }
  const float reach = Outside + std::max(weight, 0.f);
  // Whole pixels with a margin on all sides: with a reach of 4.5, x from 1.3 to 7.2 gives a left
  // edge of -4 and a width of 16.
  field.LowerLeft = glm::floor(low - reach);
  const Vec2 size = glm::ceil(high + reach) - field.LowerLeft;
  field.Width = int(size.x);
  field.Height = int(size.y);
  const size_t width = size_t(field.Width), height = size_t(field.Height);
  for (OutlinePiece& piece : outline) {
    piece.From -= field.LowerLeft;
    piece.To -= field.LowerLeft;
  }

  // Counts how often the outline runs around each pixel: a piece adds or takes one turn for all pixels to its right.
  // Rows count from below here.
  std::vector<int8_t> turns((width + 1) * height);
  for (const auto& [from, to] : outline) {
    // Takes the rows whose centres lie within the piece: y from 1.2 to 3.7 gives rows 1 to 3. A
    // level piece gives none, so the division below is never by zero.
    const int first = int(std::ceil(std::min(from.y, to.y) - 0.5f)),
              last = int(std::ceil(std::max(from.y, to.y) - 0.5f));
    for (int row = first; row < last; ++row) {
      const float x = from.x + (float(row) + 0.5f - from.y) / (to.y - from.y) * (to.x - from.x);
      turns[size_t(row) * (width + 1) + size_t(std::ceil(x - 0.5f))] += to.y > from.y ? 1 : -1;
    }
  }
  for (size_t row = 0; row < height; ++row) {
    const auto begin = turns.begin() + long(row * (width + 1));
    // Adds up from the left: 1 at column 2 and -1 at column 5 leave 1 in columns 2 to 4.
    std::partial_sum(begin, begin + long(width), begin);
  }
  if (std::any_of(turns.begin(), turns.end(), [](int8_t n) { return std::abs(n) > 1; })) DropInnerPieces(outline);

  // Pixels that no piece reaches keep this limit, which comes out as 0 on the outside.
  std::vector<float> squares(width * height, reach * reach);
  for (const auto& [from, to] : outline) {
    const Vec2 along = to - from;
    const float scale = 1 / std::max(glm::dot(along, along), 1e-12f);
    const int left = std::max(int(std::min(from.x, to.x) - reach), 0);
    const int right = std::min(int(std::max(from.x, to.x) + reach) + 1, field.Width);
    const int bottom = std::max(int(std::min(from.y, to.y) - reach), 0);
    const int top = std::min(int(std::max(from.y, to.y) + reach) + 1, field.Height);
    for (int row = bottom; row < top; ++row) {
      float* const squaresOfRow = &squares[size_t(row) * width];
      const float y = float(row) + 0.5f - from.y;
      for (int column = left; column < right; ++column) {
        const float x = float(column) + 0.5f - from.x;
        // The nearest point of the piece, held between its ends. For a piece from (0, 0) to (4, 0)
        // and a pixel at (5, 3), 1.25 becomes 1 and the square is 1 + 9 = 10.
        const float share = std::clamp((x * along.x + y * along.y) * scale, 0.f, 1.f);
        const float dx = x - share * along.x, dy = y - share * along.y;
        squaresOfRow[column] = std::min(squaresOfRow[column], dx * dx + dy * dy);
      }
    }
  }

  field.Pixels.resize(width * height);
  for (size_t row = 0; row < height; ++row)
    for (size_t column = 0; column < width; ++column) {
      const float distance = std::sqrt(squares[row * width + column]);
      const bool isInside = turns[row * (width + 1) + column] != 0;
      // A positive weight moves the edge outwards: with weight 1, a pixel 1 outside the outline
      // counts as on the edge.
      const float inwards = (isInside ? distance : -distance) + weight;
      const float share = std::clamp((inwards + Outside) / (Outside + Inside), 0.f, 1.f);
      // The picture starts with its top row, while the rows here count from below.
      field.Pixels[(height - 1 - row) * width + column] = uint8_t(share * 255 + 0.5f);
    }
  return field;
}
}  // namespace engine
