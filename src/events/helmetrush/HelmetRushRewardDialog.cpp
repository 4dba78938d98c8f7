/*
 * Shows all steps of the player's road as a row of rewards, with the claimed ones marked off by
 * their count. Open creates the dialog and fills it before it is shown. The lesson's tour waits
 * until the opening animation has ended.
 */
#include "events/helmetrush/HelmetRushRewardDialog.h"

#include "engine/scene/ComponentClass.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "mainscene/rewards/RewardRoad.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(HelmetRushRewardDialog);

void HelmetRushRewardDialog::Open(bool isLesson) {
  // Initialize uses the road without a check, so nothing opens if the player has none.
  if (!HelmetRushEventService::Instance().Marathon()) return;
  auto& dialog =
      DialogService::Instance().CreateDialog<HelmetRushRewardDialog>("Dialogs/HelmetRush/HelmetRushRewardDialog");
  dialog.Initialize(isLesson);
  dialog.Show(true, true);
}
void HelmetRushRewardDialog::Initialize(bool isLesson) {
  const auto& event = HelmetRushEventService::Instance();
  _isLesson = isLesson;
  _closeButton->AssignAction({this, [this] { Close(); }});
  std::vector<RewardData> rewards;
  // Only the first reward stands for a step, so each step needs at least one.
  for (const StepRewardData& step : event.Marathon()->Steps()) rewards.push_back(step.Rewards.front());
  _road->Show(rewards, event.ClaimedSteps());
}
void HelmetRushRewardDialog::OnShowAnimationCompleted() {
  DialogBase::OnShowAnimationCompleted();
  // Clearing the flag here lets the tour run once.
  if (std::exchange(_isLesson, false)) Start(ShowWholeRoad());
}
// The finger must not stop it, but may leave.
Routine HelmetRushRewardDialog::ShowWholeRoad() {
  SetInteractionsActive(false);
  _closeButton->SetBusy(false);
  co_await _road->ShowWhole();
  SetInteractionsActive(true);
}
}  // namespace game
