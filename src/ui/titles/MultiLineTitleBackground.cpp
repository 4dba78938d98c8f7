#include "ui/titles/MultiLineTitleBackground.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"

namespace game {
COMPONENT(MultiLineTitleBackground);

void MultiLineTitleBackground::LateUpdate() {
  if (!_text) _text = Object().Get<TextRenderer>();
  if (_text->Version() != _shownVersion) SetBackground();
}

void MultiLineTitleBackground::SetBackground() {
  const TextRenderer& text = *_text;
  const TextLayout& layout = text.Layout();
  _shownVersion = text.Version();
  const auto place = [&](Ref<SpriteRenderer>& part, const Rect& area, int order, Colour colour) {
    if (!part) {
      part = &SceneObject::Create("Band", &Object()).Add<SpriteRenderer>();
      part->SetSprite(_band);
      part->SetLayer(text.Layer());
      part->SetOrder(text.Order() + order);
    }
    part->Object().SetActive(area.Width > 0);
    part->Object().SetLocalPosition(Vec3(area.Centre(), 0));
    part->SetSize({area.Width, area.Height});
    part->SetColour(colour.WithAlpha(text.Alpha()));
  };
  _lines.resize(std::max(_lines.size(), layout.Lines.size()));
  for (size_t i = 0; i < _lines.size(); ++i) {
    Rect band;
    if (i < layout.Lines.size() && layout.Lines[i].Right > layout.Lines[i].Left) {
      const TextLine& line = layout.Lines[i];
      band = {line.Left - _margin.x, line.Descender - _margin.y, line.Right - line.Left + 2 * _margin.x,
              line.Ascender - line.Descender + 2 * _margin.y};
    }
    const float down = layout.Lines.size() < 2 ? 0 : float(i) / float(layout.Lines.size() - 1);
    const Rect around{band.X - _outline, band.Y - _outline, band.Width > 0 ? band.Width + 2 * _outline : 0,
                      band.Height + 2 * _outline};
    place(_lines[i].Outline, around, -2, _outlineColour);
    place(_lines[i].Band, band, -1, Lerp(_topColour, _bottomColour, down));
  }
}
}  // namespace game
