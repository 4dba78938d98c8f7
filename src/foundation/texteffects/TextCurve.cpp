/*
 * Bends a text along a curve, and does so again when the text's version differs from the one last
 * bent. A new curve or scale resets that version, so the next LateUpdate picks it up.
 */
#include "foundation/texteffects/TextCurve.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texteffects/TextBend.h"

namespace game {
COMPONENT(TextCurve);

void TextCurve::SetCurve(Curve curve, float scale) {
  _vertexCurve = std::move(curve);
  SetCurveScale(scale);
}
void TextCurve::SetCurveScale(float scale) {
  _curveScale = scale;
  _bentVersion = 0;
}

void TextCurve::LateUpdate() {
  if (!_text) _text = Object().Get<TextRenderer>();
  if (_text->Version() != _bentVersion) UpdateTextCurve();
}

void TextCurve::UpdateTextCurve() {
  if (!_text) _text = Object().Get<TextRenderer>();
  // Apply expects corners as they were laid out; those already bent would be bent twice.
  _text->ForceLayout();
  std::vector<TextMesh>& meshes = _text->EditMeshes();
  const TextLayout& layout = _text->Layout();
  const TextBend bend(layout, _vertexCurve, _curveScale);
  for (const TextCharacter& character : layout.Characters)
    if (character.IsVisible) bend.Apply(character, CornersOf(meshes, character));
  _bentVersion = _text->Version();
}
}  // namespace game
