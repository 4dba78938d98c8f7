/*
 * Offers at most one strip for the star race, chosen by the state of the race, and fills the
 * strips. FindSection gives the path of a section or null, and the listed entry uses it both to
 * decide whether there is a strip and to get its path. Each Initialize sets up its base and takes
 * what it shows from the race service.
 */
#include "events/ririduda/RiriDudaBottomSections.h"

#include "backend/GameBackendService.h"
#include "engine/scene/ComponentClass.h"
#include "events/ririduda/RiriDudaDialogs.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/RecolorController.h"
#include "levels/dialogs/DialogSlots.h"
#include "levels/dialogs/EventBottomDialogService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RiriDudaJoinBottomDialogSection);
COMPONENT(RiriDudaClaimBottomDialogSection);
COMPONENT(RiriDudaProgressBottomDialogSection);

namespace {
// The claim and join sections open dialogs that exist only on the home screen.
const char* FindSection() {
  auto& race = RiriDudaEventService::Instance();
  const bool isHome = ScopeManager::Instance().IsScopeActive(ServiceScopeType::MainSceneScope);
  // Without a server there is no strip, whatever the state.
  if (!GameBackendService::IsThereServer()) return nullptr;
  switch (race.GetState()) {
    case RiriDudaEventState::StageWon:
      return isHome ? "Dialogs/BottomSections/RiriDuda/RiriDudaClaimBottomDialogSection" : nullptr;
    case RiriDudaEventState::WaitingForStart:
      return isHome ? "Dialogs/BottomSections/RiriDuda/RiriDudaJoinBottomDialogSection" : nullptr;
    case RiriDudaEventState::PlayingStage:
      // A running stage has no strip until the player's rank is above 0.
      return race.CurrentRank() > 0 ? "Dialogs/BottomSections/RiriDuda/RiriDudaProgressBottomDialogSection" : nullptr;
    // A lost stage ends here too and has no strip.
    default:
      return nullptr;
  }
}
const Listed<BottomDialogSection> Section{
    {BottomDialogSection::Place::RiriDuda, [] { return FindSection() != nullptr; }, &FindSection}};
}  // namespace

void RiriDudaJoinBottomDialogSection::Initialize(float dialogHeight) {
  BottomDialogSectionBase::Initialize(dialogHeight);
  const auto& race = RiriDudaEventService::Instance();
  // Stages are counted from 0 but shown from 1, so stage 0 reads as 1.
  _stageText->SetText(FastLocalize::Get("stage_number", race.CurrentVisualStage() + 1));
  Invite(race.CurrentVisualStage(), race.IsEligibleForFirstEnterReward(), &RiriDudaDialogs::JoinStage);
}

void RiriDudaClaimBottomDialogSection::Initialize(float dialogHeight) {
  BottomDialogSectionBase::Initialize(dialogHeight);
  _recolorController->ApplyColor(RiriDudaEventService::Instance().CurrentVisualStage());
  _claimButton->AssignAction({this, [] {
    EventBottomDialogService::Instance().CloseRegisteredDialog();
    RiriDudaDialogs::ShowResult();
  }});
}

void RiriDudaProgressBottomDialogSection::Initialize(float dialogHeight) {
  auto& race = RiriDudaEventService::Instance();
  // Must come before the standings are read below, so that the cards can show the newer rank.
  race.TryUpdateEventDisplayRank();
  BottomDialogSectionBase::Initialize(dialogHeight);
  ShowCards(race.Standings(), [](int score) { return std::to_string(score); },
            &ReportableContentIdentifier::OfRiriDudaBot);
  // A function and not a number, so that the timer can ask for the time left again.
  _timer->Initialize([] { return RiriDudaEventService::Instance().StageRemainingTime(); }, {});
  _recolorController->ApplyColor(race.CurrentVisualStage());
}
}  // namespace game
