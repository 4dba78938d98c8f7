#pragma once
#include "engine/drawing/Sorting.h"
#include "foundation/scopes/Service.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ModalBackdrop;

// The dark behind the topmost dialog. Others may borrow it, and lock it meanwhile.
class ModalBackdropService final : public Service<ModalBackdropService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr float DefaultAlpha = DialogBase::Backdrop().Alpha, DefaultDuration = DialogBase::Backdrop().Duration;
  static constexpr float Depth = 12.5f;  // before the camera; the dialogs are there, too

  // For a square: a little larger than the screen, which may shake.
  static void CoverScreen(SceneObject& square);

  ModalBackdropService();
  void Destroy() override { _modalSequence.Kill(); }

  void SetSorting(SortingLayer layer, int order);
  int GetSortingOrder() const;
  void AssignOnClickAction(Callback<> onClick);
  void FadeIn(float duration = DefaultDuration, float alpha = DefaultAlpha, float delay = 0);
  void FadeOut(float duration = DefaultDuration, float delay = 0, Callback<> onComplete = {});
  void Hide();
  void ShowInstant(Colour colour);
  // Fades and new actions are refused until it is taken back.
  void Lock(bool value);

 private:
  bool IsRefused(const char* what) const;

  Ref<SpriteRenderer> _renderer;
  Ref<ModalBackdrop> _backdrop;
  Sequence _modalSequence;
  bool _isLocked = false;
  Subscription _cameraSizeChanged;
};
}  // namespace game
