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
  void ShowCollection(int badgeId);

  Ref<SceneObject> _badgeContainer, _titleContainer, _backgroundDefault, _backgroundElite;
  Ref<ActionButton> _closeButton, _equipButton, _unequipButton;
  Ref<TextRenderer> _badgeNameText;
  Colour _defaultColor, _eliteColor;
  FIELDS(DialogBase, _badgeContainer, _titleContainer, _backgroundDefault, _backgroundElite, _closeButton, _equipButton,
         _unequipButton, _badgeNameText, _defaultColor, _eliteColor)
};
}  // namespace game
