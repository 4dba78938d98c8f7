#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
class ModalBackdrop;

// A backdrop that belongs to one object, for something that is shown above other things which stay visible.
class ModalBackdropController : public Component {
 public:
  void Created() override;

  void SetSorting(SortingLayer layer, int order);
  // The backdrop vibrates on a click when an action is assigned.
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
