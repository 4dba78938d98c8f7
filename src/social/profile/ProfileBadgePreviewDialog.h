#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
struct CollectionProfileRelatedConfig;

// Shows a badge of the player in large, and lets him put it on or take it off.
class ProfileBadgePreviewDialog final : public DialogBase {
 public:
  static void Open(int badgeId);
  void Initialize(int badgeId);

 private:
  void PlayShowAnimation() override { OnShowAnimationCompleted(); }

  void ShowCollection(const CollectionProfileRelatedConfig& config, int badgeId);

  Ref<SceneObject> _badgeContainer, _titleContainer;
  Ref<SceneObject> _backgroundDefault, _backgroundElite;
  Colour _defaultColor, _eliteColor;  // of the badge's name
  Ref<TextRenderer> _badgeNameText;
  Ref<ActionButton> _closeButton, _equipButton, _unequipButton;
  FIELDS(DialogBase, _badgeContainer, _titleContainer, _backgroundDefault, _backgroundElite, _defaultColor, _eliteColor,
         _badgeNameText, _closeButton, _equipButton, _unequipButton)
};
}  // namespace game
