/*
 * Types a text by rebuilding its meshes in each frame from a copy of the laid-out ones. Animate
 * keeps an age for each character and decides how many are visible. Show bends and scales the
 * characters by these ages and hides the rest.
 */
#include "foundation/texteffects/TeleTypeTextAnimation.h"

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texteffects/TextBend.h"

namespace game {
COMPONENT(TeleTypeTextAnimation);

TextRenderer& TeleTypeTextAnimation::Text() {
  if (!_textComponent) _textComponent = Object().Get<TextRenderer>();
  return *_textComponent;
}

void TeleTypeTextAnimation::Started() {
  ChangeAlpha(0);
}
void TeleTypeTextAnimation::ChangeAlpha(float alpha) {
  // An alpha of 0.5 gives 127.5, which is rounded to 128.
  for (TextMesh& mesh : Text().EditMeshes())
    for (FlatCorner& corner : mesh.Corners) corner.Colour[3] = uint8_t(std::lround(alpha * 255));
}
void TeleTypeTextAnimation::SetCurve(Curve curve, float scale) {
  _vertexCurve = std::move(curve);
  _curveScale = scale;
}

Routine TeleTypeTextAnimation::Animate() {
  Text().ForceLayout();
  const std::vector<TextMesh> source = Text().EditMeshes();
  std::vector<float> ages(Text().Layout().Characters.size());
  // With a frame count of 2 the delay is 2 / 60, about 0.033 seconds.
  const float delay = _characterVisibilityDelayFrameCount / 60, growth = _scaleCurve.EndTime();
  float sinceLast = 0;
  size_t visible = 1;
  const unsigned version = Text().Version();
  // The last character starts last, so once it has grown, all have. An empty text skips the loop,
  // where `visible` = 1 would reach past the ages.
  while (!ages.empty() && ages.back() < growth) {
    const float frame = Clock::Instance().FrameTime();
    for (size_t i = 0; i < visible; ++i) ages[i] += frame;
    // A frame is longer or shorter than a sixtieth by a hair.
    if (visible < ages.size() && sinceLast >= delay - 1e-4f) {
      // The surplus time is dropped and one character at most comes per frame, so long frames slow
      // the typing down.
      sinceLast = 0;
      ++visible;
    }
    if (_skipScaleCurve && visible == ages.size() && sinceLast > delay) break;
    Show(source, ages, visible);
    co_await NextFrame();
    if (Text().Version() != version) co_return;  // the text was replaced, and the new one is visible as a whole
    sinceLast += Clock::Instance().FrameTime();
  }
  // Gives all characters their final size, also those still growing when the loop was left early.
  ages.assign(ages.size(), growth);
  Show(source, ages, ages.size());
}

void TeleTypeTextAnimation::Show(const std::vector<TextMesh>& source, const std::vector<float>& ages, size_t visible) {
  std::vector<TextMesh>& meshes = Text().EditMeshes();
  // Starts from the untouched copy, because bending the last frame's corners again would add up.
  // It also brings back the alpha of characters that were hidden until now.
  meshes = source;
  const TextLayout& layout = Text().Layout();
  const TextBend bend(layout, _vertexCurve, _curveScale);
  for (size_t i = 0; i < layout.Characters.size(); ++i) {
    const TextCharacter& character = layout.Characters[i];
    if (!character.IsVisible) continue;
    FlatCorner* const corners = CornersOf(meshes, character);
    bend.Apply(character, corners, _scaleCurve.At(ages[i]));
    if (i >= visible)
      for (FlatCorner* corner = corners; corner != corners + 4; ++corner) corner->Colour[3] = 0;
  }
}
}  // namespace game
