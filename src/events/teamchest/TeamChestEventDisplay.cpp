/*
 * Keeps the home screen tile in step with the service: whether it is shown, its badge, and either
 * a call to claim or the time left. Changes arrive through the subscription and the countdown, and
 * both lead to UpdateView, which reads the service afresh. A touch hands over to TeamChestFlow, by
 * way of the tutorial if that is due.
 */
#include "events/teamchest/TeamChestEventDisplay.h"

#include "engine/scene/ComponentClass.h"
#include "events/teamchest/TeamChestEventService.h"
#include "events/teamchest/TeamChestFlow.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "ui/IndicatorView.h"

namespace game {
COMPONENT(TeamChestEventDisplay);

static TeamChestEventService& Chest() {
  return TeamChestEventService::Instance();
}

void TeamChestEventDisplay::Initialize(int order) {
  EventDisplayBase::Initialize(order);
  _claimableCount = Chest().ClaimableChestCount();
  _eventChanged = Chest().OnCurrentEventChanged.Subscribe({this, [this] { OnEventChanged(); }});
  Show(false);
  OnEventChanged();
}
void TeamChestEventDisplay::OnEventChanged() {
  const bool isSeen = Chest().IsSeen();
  if (isSeen != EligibleForActivation()) Show(isSeen);
  if (isSeen) UpdateView();
}
void TeamChestEventDisplay::GetTouchAction(bool isAfterTutorial) {
  _isReminding = false;
  if (Chest().ShouldShowTutorial())
    return StepTutorialUtils::ShowEventTutorial(EventType::TeamChest,
                                                {this, [] { TeamChestFlow::Instance().OpenFromTile(true); }});
  TeamChestFlow::Instance().OpenFromTile(isAfterTutorial);
}

// Chests that the balls of the last level have opened are counted when these balls have flown into the tile.
void TeamChestEventDisplay::UpdateView() {
  if (!Chest().IsSeen()) return Show(false);
  const bool isBusy = TeamChestFlow::Instance().IsClaiming();
  const bool isWaiting = TeamChestFlow::IsProgressWaiting();
  if (!isWaiting) _claimableCount = Chest().ClaimableChestCount();
  // While rewards are claimed or shown the badge is off and Indicator() is not even called, so no
  // reminder is used up meanwhile.
  View().Indicator().SetIndicatorState(isBusy ? IndicatorData::Off() : Indicator());
  if (!isBusy && !isWaiting && Chest().ShouldShowCallToClaim())
    View().ShowCall(FastLocalize::Get("claim"));
  else
    View().ShowRemainingTime(Chest().RemainingTime());
}
// Earlier checks win: an event not yet seen hides the count, and a count hides the reminder.
IndicatorData TeamChestEventDisplay::Indicator() {
  const TeamChestState state = Chest().State();
  if (Chest().CurrentEvent()->SeenState != IndicatorState::Seen) return IndicatorData::RedExclamation();
  if (_claimableCount > 0) return IndicatorData::GreenCount(_claimableCount);
  if (state != TeamChestState::WaitingForClaim) return IndicatorData::Off();
  // TakeReminder says yes once per stage and is asked only if the player has brought nothing. Its
  // answer is kept in the flag, or the next refresh would switch the badge off.
  _isReminding |= Chest().PlayerProgress() != 0 || Chest().TakeReminder();
  return _isReminding ? IndicatorData::RedExclamation() : IndicatorData::Off();
}
}  // namespace game
