/*
 * Shows how a stage of the race ended and leads on from there. Initialize draws the standings
 * through the base dialog, then sets up either the win or the loss side according to the service's
 * state. After a win, Claim sends the request and starts a timeout, and either OnClaimed or
 * OnTimeOut closes the dialog. After a loss, both buttons close it and may offer the next try.
 */
#include "events/ririduda/RiriDudaResultDialog.h"

#include <AudioTags.h>

#include "engine/audio/AudioSource.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/ririduda/RiriDudaDialogs.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/RecolorController.h"
#include "mainscene/rewards/EventStageChestReward.h"
#include "system/ApplicationActionService.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(RiriDudaResultDialog);

void RiriDudaResultDialog::Initialize() {
  ShowRace();
  const bool isWon = RiriDudaEventService::Instance().GetState() == RiriDudaEventState::StageWon;
  _winResultContainer->SetActive(isWon);
  _failResultContainer->SetActive(!isWon);
  isWon ? ShowWin() : ShowFail();
}

void RiriDudaResultDialog::ShowWin() {
  auto& race = RiriDudaEventService::Instance();
  AudioService::Instance().Play(AudioTag::Congratulations_Open);
  _chest->Object().Get<RecolorController>()->ApplyColor(race.CurrentVisualStage());
  _chest->Initialize(race.CurrentEventData()->Rewards(race.CurrentStage()), Direction::Down);
  ContinueButton().SetText(FastLocalize::Get("claim"));
  ContinueButton().AssignAction({this, [this] { Claim(); }});
  CloseButton().Object().SetActive(race.HasTimeForStage());  // near the event's end the player must claim now
  CloseButton().AssignAction({this, [this] { Close(); }});
  // Also raised when the server answers a claim only after the player had given up waiting for it.
  _claimed = race.OnClaimSuccess.Subscribe({this, [this] { OnClaimed(); }});
  // Counts in the stage just won: with a WinCount of 2, this reports 3.
  ApplicationActionService::Instance().OnEventStageCompleted(
      {EventType::RiriDuda, race.CurrentMeta()->WinCount + 1, int(race.CurrentEvent()->StartTime)});
}
void RiriDudaResultDialog::ShowFail() {
  AudioService::Instance().Play(AudioTag::Event_Lost);
  // Shared by both buttons. Whether a stage can be joined is asked at the click, not when the
  // dialog opens, because time goes on while it is shown.
  const Callback<> goOn{this, [this] {
    Close();
    if (RiriDudaEventService::Instance().CanJoinStage()) RiriDudaDialogs::ShowJoin();
  }};
  _failResultContainer->GetInTree<RecolorController>()->ApplyColor(
      RiriDudaEventService::Instance().CurrentVisualStage());
  ContinueButton().SetText(FastLocalize::Get("continue"));
  ContinueButton().AssignAction(goOn);
  CloseButton().AssignAction(goOn);
}
// Takes the way of the close button, so that going back does the same as that button: a plain
// close after a win, perhaps the join dialog after a loss.
bool RiriDudaResultDialog::CloseByBackButton() {
  return CloseButton().TryClick();
}
void RiriDudaResultDialog::Destroyed() {
  RiriDudaInfoDialog::Destroyed();
  // The task was created in the main scene's scope, not by this dialog, and its callback uses the
  // dialog, so it has to end here.
  _timeout.Destroy();
}

void RiriDudaResultDialog::Claim() {
  constexpr float mostSeconds = 3;
  ContinueButton().ShowLoading(true);
  CloseButton().SetBusy(true);
  // Started before the request goes out, so that OnClaimed finds the task to end even if success
  // is reported at once. In the other order the timeout could be left running after the claim.
  _timeout = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope,
                                                 WaitAndInvoke({this, [this] { OnTimeOut(); }}, mostSeconds));
  RiriDudaEventService::Instance().TryFinishStage(true);
}
void RiriDudaResultDialog::OnClaimed() {
  // Read before Close, since the chest is part of the dialog, and the claimed chest is to appear
  // at the same spot.
  const Vec3 place = _chest->Object().Position();
  _timeout.Destroy();
  Close();
  RiriDudaDialogs::ShowClaimedChest(place);
}
// The answer may still come. RiriDudaEventService shows its chest then.
void RiriDudaResultDialog::OnTimeOut() {
  Close();
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
}
}  // namespace game
