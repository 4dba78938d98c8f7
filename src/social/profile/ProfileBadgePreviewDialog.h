#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;

// A badge of the player in all its glory, to put on or take off.
class ProfileBadgePreviewDialog final : public DialogBase {
 public:
  static void Open(int badgeId);
  void Initialize(int badgeId);

 private:
  void PlayShowAnimation() override { OnShowAnimationCompleted(); }

  Ref<SceneObject> _badgeContainer;
  Ref<TextRenderer> _badgeNameText;
  Ref<ActionButton> _closeButton, _equipButton, _unequipButton;
  FIELDS(DialogBase, _badgeContainer, _badgeNameText, _closeButton, _equipButton, _unequipButton)
};
}  // namespace game
