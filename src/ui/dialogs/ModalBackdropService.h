#pragma once
#include "engine/drawing/Sorting.h"
#include "foundation/scopes/Service.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ModalBackdrop;

// The dark backdrop behind the topmost dialog. Other features may use it as well, and lock it for that time.
class ModalBackdropService final : public Service<ModalBackdropService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr float DefaultAlpha = DialogBase::Backdrop().Alpha, DefaultDuration = DialogBase::Backdrop().Duration;
  static constexpr float Depth = 12.5f;  // from the camera; the dialogs are at the same depth

  // Makes a square picture a little larger than the screen, because the screen may shake.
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
  // While the backdrop is locked, it refuses to fade and to take a new click action.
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
