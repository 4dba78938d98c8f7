/*
 * Shows the tag only while the super ball is active, and passes taps on its button, with the play
 * callback, to SuperBallService.
 */
#include "superball/home/SuperBallTagContainer.h"

#include "engine/scene/ComponentClass.h"
#include "superball/SuperBallService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SuperBallTagContainer);

void SuperBallTagContainer::Initialize(Callback<> play) {
  Object().SetActive(SuperBallService::Instance().IsSuperBallActive());
  _superBallButton->AssignAction({this, [play] { SuperBallService::Instance().OnPreLevelButtonClicked(play); }});
}
}  // namespace game
