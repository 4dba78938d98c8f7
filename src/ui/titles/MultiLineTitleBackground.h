#pragma once
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
// Lays a coloured band behind each line of the text beside it, as wide as the line. Together they look like one shape
// with one outline, and their colour changes from the upper edge to the lower one.
class MultiLineTitleBackground final : public Component {
 public:
  void LateUpdate() override;

 private:
  void SetBackground();

  std::shared_ptr<Sprite> _band;
  Colour _topColour, _bottomColour, _outlineColour;
  Vec2 _margin{0.5f, 0};  // around the characters
  float _outline = 0.08f;

  Ref<TextRenderer> _text;
  struct Line {
    Ref<SpriteRenderer> Outline, Band;
  };
  std::vector<Line> _lines;
  unsigned _shownVersion = 0;  // of the text; 0 when it must be done again
  FIELDS(Component, _band, _topColour, _bottomColour, _outlineColour, _margin, _outline)
};
}  // namespace game
