#include "events/races/RaceJoinSection.h"

#include "levels/dialogs/EventBottomDialogService.h"

namespace game {
void RaceJoinSection::Invite(int stage, bool hasGift, void (*join)(const Callback<>& leave)) {
  _recolorController->ApplyColor(stage);
  _gift->SetActive(hasGift);
  _startButton->AssignAction(
      {this, [join] { join([] { EventBottomDialogService::Instance().CloseRegisteredDialog(); }); }});
}
}  // namespace game
