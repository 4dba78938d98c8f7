#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
class ModalBackdrop;

// A dark of one's own, for what is shown over other things that stay in sight.
class ModalBackdropController : public Component {
 public:
  void Created() override;

  void SetSorting(SortingLayer layer, int order);
  // A click pulses, where there is something to do.
  void AssignOnClickAction(Callback<> onClick);
  Sequence FadeIn(float duration, float alpha, float delay = 0) { return FadeTo(duration, alpha, delay); }
  Sequence FadeOut(float duration, float delay = 0) { return FadeTo(duration, 0, delay); }

 private:
  Sequence FadeTo(float duration, float alpha, float delay);
  void Scale();

  Ref<ModalBackdrop> _modalBackdrop;
  Ref<SpriteRenderer> _clickArea, _modalBackdropView;
  Sequence _modalSequence;
  Subscription _cameraSizeChanged;
  FIELDS(Component, _modalBackdrop, _clickArea, _modalBackdropView)
};
}  // namespace game
