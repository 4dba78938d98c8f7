#pragma once
#include "ui/tutorials/TutorialBase.h"

namespace game {
// Frames the info button of the crown rush in the dialog before a level, until the player has opened what it explains.
class TutorialCrownRush final : public TutorialBase {
 public:
  explicit TutorialCrownRush(SceneObject& infoButton) : _infoButton(&infoButton) {}
  Routine Start() override;

 private:
  const Ref<SceneObject> _infoButton;
};
}  // namespace game
