#pragma once
#include "engine/scene/Component.h"
#include "engine/tweens/Curve.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
struct TextMesh;
}  // namespace engine

namespace game {
// Types a text: its characters come one after another, each growing in, on a line that may be bent.
class TeleTypeTextAnimation : public Component {
 public:
  // Hides the text until `Animate` is called.
  void Started() override;
  // Changes all characters. `alpha` runs from 0 to 1.
  void ChangeAlpha(float alpha);
  void SetCurve(Curve curve, float scale);
  // Ends when the last character has come.
  Routine Animate();

 private:
  TextRenderer& Text();
  void Show(const std::vector<TextMesh>& source, const std::vector<float>& ages, size_t visible);

  Curve _vertexCurve, _scaleCurve{{{0, 0}, {0.1f, 1.2f}, {0.2f, 1}}};  // a character's size by its age in seconds
  float _curveScale = 1;
  float _characterVisibilityDelayFrameCount = 2;  // sixtieths of a second from one to the next
  bool _skipScaleCurve = false;                   // ends when the last character comes, not when it has grown
  Ref<TextRenderer> _textComponent;
  FIELDS(Component, _vertexCurve, _scaleCurve, _curveScale, _characterVisibilityDelayFrameCount, _skipScaleCurve)
};
}  // namespace game
