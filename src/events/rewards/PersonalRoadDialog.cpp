/*
 * Shows the player's whole road in a dialog. Open creates the dialog, fills it and shows it last;
 * once the show animation is over, a lesson also scrolls through the road.
 */
#include "events/rewards/PersonalRoadDialog.h"

#include "engine/scene/ComponentClass.h"
#include "events/rewards/PersonalRoad.h"
#include "mainscene/rewards/RewardRoad.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PersonalRoadDialog);

void PersonalRoadDialog::Open(const std::string& path, const PersonalRoad& road, int claimedSteps, bool isLesson) {
  auto& dialog = DialogService::Instance().CreateDialog<PersonalRoadDialog>(path);
  dialog.Initialize(road, claimedSteps, isLesson);
  dialog.Show(true, true);
}
void PersonalRoadDialog::Initialize(const PersonalRoad& road, int claimedSteps, bool isLesson) {
  _isLesson = isLesson;
  _closeButton->AssignAction({this, [this] { Close(); }});
  std::vector<RewardData> rewards;
  // Just the first reward of a step is drawn, so each step must have at least one.
  for (const StepRewardData& step : road.Steps()) rewards.push_back(step.Rewards.front());
  _road->Show(rewards, claimedSteps);
}
void PersonalRoadDialog::OnShowAnimationCompleted() {
  DialogBase::OnShowAnimationCompleted();
  // The flag is cleared as it is read, so the scroll runs at most once for each Initialize.
  if (std::exchange(_isLesson, false)) Start(ShowWholeRoad());
}
// The player must not stop the road while it scrolls, but he may close the dialog.
Routine PersonalRoadDialog::ShowWholeRoad() {
  SetInteractionsActive(false);
  _closeButton->SetBusy(false);
  co_await _road->ShowWhole();
  SetInteractionsActive(true);
}
}  // namespace game
