#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class TypesetterTemplate;

// The badge that waits at the end of the present stage. A touch anywhere closes it.
class CollectionPageBadgeDialog final : public DialogBase {
 public:
  static void Open();
  void Initialize();

 private:
  Ref<SceneObject> _badge, _defaultBackground, _eliteBackground;
  Ref<TypesetterTemplate> _titleText, _badgeNameText, _infoText;
  Colour _defaultColor, _eliteColor;  // of the badge's name
  Ref<ActionButton> _touchButton;
  FIELDS(DialogBase, _badge, _defaultBackground, _eliteBackground, _titleText, _badgeNameText, _infoText, _defaultColor,
         _eliteColor, _touchButton)
};
}  // namespace game
