#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "ui/tutorials/TutorialObject.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ModalBackdrop;

// Darkens the screen except for a window, and lets touches through in there only. The template TutorialHighlight is the
// same with a bright frame around the window.
class TutorialBackground final : public TutorialObject {
 public:
  static constexpr float FadeAmount = 0.65f;

  // A size of zero leaves no window: lessons then lift what they show above the dark. Taps beside the window call
  // `onClicked`.
  void SetTarget(Vec3 position, Vec2 size, const Callback<>& onClicked = {});
  void FadeIn();
  // Touches pass again when it is over.
  void FadeOut(bool animated = true);
  void EnableColliders(bool enable);
  void Destroyed() override { _fadeSequence.Kill(); }

 private:
  void SetAlpha(float alpha);
  Tween Fade(float target);

  // Each carries a large dark square that reaches outwards and swallows touches.
  Ref<SceneObject> _blockerPivotUp, _blockerPivotDown, _blockerPivotLeft, _blockerPivotRight;
  std::vector<Ref<ModalBackdrop>> _blockerButtons;
  Ref<SpriteRenderer> _highlightArea, _frame;  // the dark corners of the window, and the frame around it
  std::vector<Ref<SpriteRenderer>> _fadeRenderers;
  float _alpha = 0;
  Tween _fadeSequence;
  FIELDS(TutorialObject, _blockerPivotUp, _blockerPivotDown, _blockerPivotLeft, _blockerPivotRight, _blockerButtons,
         _highlightArea, _frame, _fadeRenderers)
};
}  // namespace game
