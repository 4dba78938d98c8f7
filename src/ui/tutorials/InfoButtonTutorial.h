#pragma once
#include "ui/tutorials/TutorialBase.h"

namespace game {
// Darkens a dialog except for its info button, and points at that until the player has tapped it. The dialog keeps it
// and starts it:
//   _tutorial = std::make_unique<InfoButtonTutorial>(_infoButton->Object(), [this] { return _isInfoShown; });
//   Start(_tutorial->StartInDialog());
class InfoButtonTutorial final : public TutorialBase {
 public:
  InfoButtonTutorial(SceneObject& infoButton, std::function<bool()> isInfoButtonClicked)
      : _infoButton(&infoButton), _isInfoButtonClicked(std::move(isInfoButtonClicked)) {}
  Routine Start() override;

 private:
  const Ref<SceneObject> _infoButton;
  const std::function<bool()> _isInfoButtonClicked;
};
}  // namespace game
