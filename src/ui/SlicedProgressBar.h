#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/text/TextRenderer.h"
#include "foundation/Namespace.h"

namespace game {
// A bar of a few equal steps.
class SlicedProgressBar final : public Component {
 public:
  // A locked bar shows no numbers.
  void Initialize(int maxStep, int currentStep, bool isLocked);

 private:
  void PlaceSeparators(int maxStep);

  Ref<SpriteRenderer> _background, _fill;
  Ref<SceneObject> _separators;
  Ref<SpriteRenderer> _separator;  // copied for each separator; switched off in the template
  Ref<TextRenderer> _infoText;
  FIELDS(Component, _background, _fill, _separators, _separator, _infoText)
};
}  // namespace game
