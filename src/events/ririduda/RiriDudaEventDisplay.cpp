/*
 * Draws the home-screen tile of the star race from what the race service reports. A change of the
 * event, a touch and each update of the remaining time end in the same refresh, which shows or
 * hides the tile, or else sets its car, rank, text and indicator anew. The tile keeps no race
 * state of its own. The rank it shows is the service's last seen rank, so that one has to be
 * updated before the tile draws it.
 */
#include "events/ririduda/RiriDudaEventDisplay.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/ririduda/RiriDudaDialogs.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/leaderboard/LeaderboardEntryViews.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "system/ResourcesService.h"
#include "ui/IndicatorView.h"

namespace game {
COMPONENT(RiriDudaEventDisplay);

void RiriDudaEventDisplay::Initialize(int order) {
  EventDisplayBase::Initialize(order);
  auto& race = RiriDudaEventService::Instance();
  race.TryUpdateEventDisplayRank();
  _eventChanged = race.OnCurrentEventChanged.Subscribe({this, [this] { Refresh(); }});
  Show(race.IsOpenAndAvailable());
}

void RiriDudaEventDisplay::GetTouchAction(bool) {
  if (RiriDudaEventService::Instance().ShouldShowTutorial())
    StepTutorialUtils::ShowEventTutorial(EventType::RiriDuda, [] { RiriDudaDialogs::ShowCurrent(); });
  else
    RiriDudaDialogs::ShowCurrent();
  Refresh();
}
// The rank changes with the stars that arrive.
void RiriDudaEventDisplay::PlayHitEffect() {
  EventDisplayBase::PlayHitEffect();
  RiriDudaEventService::Instance().TryUpdateEventDisplayRank();
  ShowRank();
}

void RiriDudaEventDisplay::Refresh() {
  using enum RiriDudaEventState;
  auto& race = RiriDudaEventService::Instance();
  const bool isOpen = race.IsOpenAndAvailable();
  if (isOpen != EligibleForActivation()) return Show(isOpen);  // showing the tile calls this again
  if (!isOpen) return;
  const auto state = race.GetState();
  const auto meta = race.CurrentMeta();
  // The tile offers to claim a won stage only after the player has seen that he leads.
  const bool isClaim = state == StageWon && race.CurrentRank() == race.LastSeenRank();
  _car->SetSprite(ResourcesService::GetRiriDudaCarSprite(race.CurrentVisualStage()));
  ShowRank();
  if (state == PlayingStage)
    View().ShowRemainingTime(race.StageRemainingTime());
  else
    View().ShowCall(FastLocalize::Get(isClaim ? "claim" : race.DidUserJoinStage() ? "open" : "start"));
  // A won stage stays red until the player has seen his rank. With a current rank of 1 and a last
  // seen rank of 3, the tile says "open" in red; once both are 1, it says "claim" in green.
  const bool isNew = state == StageWon || state == StageLost || !meta->DidSeeJoinDialogForStage;
  View().Indicator().SetIndicatorState(isClaim ? IndicatorData::GreenExclamation()
                                       : isNew ? IndicatorData::RedExclamation()
                                               : IndicatorData::Off());
}
void RiriDudaEventDisplay::ShowRank() {
  auto& race = RiriDudaEventService::Instance();
  // The last seen rank can outlive its stage, so a positive number alone does not prove that a
  // race is on. Outside a joined stage the flag takes its place.
  const bool hasRank = race.LastSeenRank() > 0 && race.DidUserJoinStage();
  _rank->Object().SetActive(hasRank);
  _flagIcon->SetActive(!hasRank);
  if (hasRank) _rank->Show(race.LastSeenRank(), false);
}
}  // namespace game
