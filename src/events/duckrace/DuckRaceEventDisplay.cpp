/*
 * Keeps the duck race's tile in step with the state of the race. Each refresh asks
 * DuckRaceEventService anew whether the tile belongs on the screen, which rank it carries, and
 * whether it calls the player or counts down. The rank passes through a cached value and a stored
 * one, so it can lag behind a won level and still be shown offline.
 */
#include "events/duckrace/DuckRaceEventDisplay.h"

#include "backend/GameBackendService.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/scene/ComponentClass.h"
#include "events/duckrace/DuckRaceDialogs.h"
#include "events/duckrace/DuckRaceEventService.h"
#include "foundation/app/ApplicationStateService.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/leaderboard/LeaderboardEntryViews.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "ui/IndicatorView.h"

namespace game {
using enum DuckRaceServiceState;
COMPONENT(DuckRaceEventDisplay);

void DuckRaceEventDisplay::Initialize(int order) {
  EventDisplayBase::Initialize(order);
  auto& race = DuckRaceEventService::Instance();
  _eventChanged = race.OnCurrentEventChanged.Subscribe({this, [this] { Refresh(); }});
  Show(race.IsOpenAndAvailable());
}
bool DuckRaceEventDisplay::IsReadyToClaim() {
  return DuckRaceEventService::Instance().GetState() == WaitingForClaim;
}
void DuckRaceEventDisplay::GetTouchAction(bool) {
  // The tutorial ends in the same dialog as a plain touch. Offline it is skipped, and ShowCurrent
  // tells the player about the connection.
  if (GameBackendService::IsThereServer() && DuckRaceEventService::Instance().ShouldShowTutorial())
    StepTutorialUtils::ShowEventTutorial(EventType::DuckRace, [] { DuckRaceDialogs::ShowCurrent(); });
  else
    DuckRaceDialogs::ShowCurrent();
  Refresh();
}

void DuckRaceEventDisplay::Refresh() {
  auto& race = DuckRaceEventService::Instance();
  const bool isOpen = race.IsOpenAndAvailable();
  if (isOpen != EligibleForActivation()) return Show(isOpen);  // which calls this again when the tile appears
  if (!isOpen) return;
  const int rank = RankToShow();
  _rank->Object().SetActive(rank > 0);
  _window->SetActive(rank == 0);
  if (rank > 0) _rank->Show(rank, false);

  const auto state = race.GetState();
  // The end stays hidden while the won level has yet to reach the tile, so the tile does not give
  // away the result early.
  const bool isOver = state == WaitingForClaim && !race.WillProgressFlowTaskRun;
  const bool isWon = isOver && race.DidPlayerWin();
  if (state == WaitingForJoin)
    View().ShowCall(FastLocalize::Get("start"));
  else if (isOver)
    View().ShowCall(FastLocalize::Get(isWon ? "claim" : "open"));
  else
    View().ShowRemainingTime(race.RemainingTime());
  // WaitingForJoin implies a meta, because FindState reports WaitingForMeta without one.
  const bool isNew = isOver || (state == WaitingForJoin && !race.CurrentMeta()->DidSawJoinDialogForStage);
  View().Indicator().SetIndicatorState(isWon   ? IndicatorData::GreenExclamation()
                                       : isNew ? IndicatorData::RedExclamation()
                                               : IndicatorData::Off());
}

// Offline this is the rank that was shown last. A new rank waits until the won level has flown to the tile.
int DuckRaceEventDisplay::RankToShow() const {
  auto& race = DuckRaceEventService::Instance();
  const auto& lastSeen = UserPropertiesDao::Instance().DiviVoriLastSeenRank;
  int& shown = ApplicationStateService::Instance().DiviVoriCachedRank;
  const auto state = race.GetState();
  // Stored ranks are negative once the end was seen, so -3 is shown as 3.
  if (!GameBackendService::IsThereServer()) return std::abs(lastSeen());
  // With 3 cached and a win that makes it 2, the tile keeps 3 until the flag falls. With nothing
  // cached it takes the current rank at once, even while the flag is up.
  if (state != Playing && state != WaitingForClaim)
    shown = -1;
  else if (shown < 0 || !race.WillProgressFlowTaskRun)
    shown = race.CurrentRank();
  const int rank = std::max(shown, 0);
  const int stored = state == WaitingForClaim ? -rank : rank;  // negative: the end of the race was seen
  // Runs on each refresh, also those of the countdown, so it writes just when the value has
  // changed.
  if (lastSeen() != stored) lastSeen.Set(stored);
  return rank;
}
}  // namespace game
