/*
 * Offers the duck race as a strip at the bottom of other dialogs. The entry listed here holds two
 * functions: one tells whether the race has anything to show, the other names the prefab, either
 * the invitation or the progress of the running race. The sections then fill themselves from the
 * service.
 */
#include "events/duckrace/DuckRaceBottomSections.h"

#include "backend/GameBackendService.h"
#include "engine/scene/ComponentClass.h"
#include "events/duckrace/DuckRaceDialogs.h"
#include "events/duckrace/DuckRaceEventService.h"
#include "levels/dialogs/DialogSlots.h"

namespace game {
COMPONENT(DuckRaceJoinBottomDialogSection);
COMPONENT(DuckRaceProgressBottomDialogSection);

namespace {
// The strip stays away until the tutorial is done, and also while a finished race waits for its
// claim.
bool CanShow() {
  auto& race = DuckRaceEventService::Instance();
  const auto state = race.GetState();
  return GameBackendService::IsThereServer() && !race.ShouldShowTutorial() &&
         (state == DuckRaceServiceState::WaitingForJoin || state == DuckRaceServiceState::Playing);
}
// The strip that invites to a race is for the home screen only, because the search for opponents is there.
const char* FindSection() {
  // Null means that there is no strip even though CanShow agrees: in a race whose opponents are
  // not known, or before joining when the home screen is not active.
  auto& race = DuckRaceEventService::Instance();
  if (race.GetState() == DuckRaceServiceState::Playing)
    return race.Opponents().All().empty() ? nullptr : "Dialogs/BottomSections/DuckRaceProgressBottomDialogSection";
  return ScopeManager::Instance().IsScopeActive(ServiceScopeType::MainSceneScope)
             ? "Dialogs/BottomSections/DuckRaceJoinBottomDialogSection"
             : nullptr;
}
const Listed<BottomDialogSection> Section{{BottomDialogSection::Place::DuckRace, &CanShow, &FindSection}};
}  // namespace

void DuckRaceJoinBottomDialogSection::Initialize(float dialogHeight) {
  BottomDialogSectionBase::Initialize(dialogHeight);
  const auto& race = DuckRaceEventService::Instance();
  Invite(race.CurrentMeta()->Stage, race.IsPlayerEligibleForUnlimitedLifeGift(), &DuckRaceDialogs::SearchOpponents);
}

void DuckRaceProgressBottomDialogSection::Initialize(float dialogHeight) {
  BottomDialogSectionBase::Initialize(dialogHeight);
  const auto& race = DuckRaceEventService::Instance();
  // A copy, so the rank changed below is for these cards only. front() needs an entry, and
  // FindSection names this section only when there are opponents.
  auto standings = race.Opponents().Standings(*race.CurrentMeta());
  if (standings.front().Score == 0) standings.front().Rank = 0;  // nobody leads yet
  // `most` is captured by value, so the function does not depend on this call's locals. A score of
  // 3 in a race of 10 levels reads "3/10".
  ShowCards(standings, [most = race.MaxStep()](int score) { return fmt::format("{}/{}", score, most); },
            &ReportableContentIdentifier::OfDiviVoriBot);
  Object().Get<RecolorController>()->ApplyColor(race.CurrentMeta()->Stage);
}
}  // namespace game
