#include "events/races/RaceJoinSection.h"

#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/RecolorController.h"
#include "levels/dialogs/EventBottomDialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
void RaceJoinSection::Invite(int stage, bool hasGift, void (*join)(const Callback<>& onFound)) {
  _recolorController->ApplyColor(stage);
  _stageText->SetText(fmt::format("{} {}", FastLocalize::Get("stage"), stage + 1));
  _gift->SetActive(hasGift);
  _startButton->AssignAction(
      {this, [join] { join([] { EventBottomDialogService::Instance().CloseRegisteredDialog(); }); }});
}
}  // namespace game
