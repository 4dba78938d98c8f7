/*
 * Turns and lifts a character as a rigid piece, by the curve's height and slope at the middle of
 * its baseline.
 */
#include "foundation/texteffects/TextBend.h"

namespace game {
// The least width keeps Apply from dividing by zero when the text has no ink.
TextBend::TextBend(const TextLayout& layout, const Curve& curve, float height)
    : _curve(curve), _height(height), _left(layout.Ink.X), _width(std::max(layout.Ink.Width, 1e-4f)) {}

void TextBend::Apply(const TextCharacter& character, FlatCorner* corners, float scale) const {
  constexpr float step = 1e-4f;  // of the width, to see how steep the curve is
  const Vec2 foot((character.BottomLeft.x + character.TopRight.x) / 2, character.Baseline);
  const float at = (foot.x - _left) / _width, lift = _curve.At(at) * _height;
  const Vec2 along = glm::normalize(Vec2(step * _width, _curve.At(at + step) * _height - lift));
  for (FlatCorner* corner = corners; corner != corners + 4; ++corner) {
    const Vec2 way = (Vec2(corner->Position) - foot) * scale;
    // `along` holds the cosine and sine of the slope. On a flat curve it is (1, 0), and the
    // character is only scaled and lifted.
    corner->Position.x = foot.x + way.x * along.x - way.y * along.y;
    corner->Position.y = foot.y + way.x * along.y + way.y * along.x + lift;
  }
}
}  // namespace game
