/*
 * Leads the player through the duck race's dialogs, picking each by the state that
 * DuckRaceEventService reports. A join runs from the nickname through the search to the server's
 * answer, then over the start gift to the race itself. Nothing is kept here: gift, prize and
 * opponents are taken from the service when a dialog needs them.
 */
#include "events/duckrace/DuckRaceDialogs.h"

#include "backend/GameBackendService.h"
#include "engine/core/Random.h"
#include "events/duckrace/DiviVoriJoinDialog.h"
#include "events/duckrace/DuckRaceEventService.h"
#include "events/duckrace/DuckRaceInfoDialog.h"
#include "events/races/OpponentSearchDialog.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "social/nickname/SetNicknameDialog.h"
#include "ui/dialogs/DialogService.h"

namespace game {
using enum DuckRaceServiceState;

namespace {
const std::string Folder = "Dialogs/DuckRace/";

DuckRaceEventService& Race() {
  return DuckRaceEventService::Instance();
}
void Tell(const char* term) {
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get(term));
}
bool IsOnline() {
  const bool isOnline = GameBackendService::IsThereServer();
  if (!isOnline) Tell("internet_connection_required");
  return isOnline;
}
// Shows the race, and before that the gift for the first one, if there is one.
void ShowGiftAndRace() {
  // The race opens from the gift's OnClaimed, so the two dialogs do not lie on top of each other.
  auto gift = Race().TakeStartGift();
  if (gift.empty()) return DuckRaceDialogs::ShowRace();
  const auto showRace = [] { DuckRaceDialogs::ShowRace(); };
  GenericRewardFlowController::Start(
      Folder + "DuckRaceStartGiftDialog",
      {.Rewards = std::move(gift), .OnClaimed = showRace, .ShouldAddDelayedRewards = true});
}
}  // namespace

void DuckRaceDialogs::ShowCurrent() {
  if (!IsOnline()) return;
  switch (Race().GetState()) {
    case WaitingForJoin:
      return ShowJoin();
    case Playing:
    case WaitingForClaim:
      return ShowRace();
    case NotAvailable:
      // A race can be NotAvailable for several reasons. The message appears just when the time to
      // join has run out; otherwise the touch stays without an answer.
      return Race().IsTimeToJoin() ? void() : Tell("cannot_join_event_last_hour");
    default:
      return;
  }
}
void DuckRaceDialogs::ShowJoin() {
  if (!IsOnline()) return;
  DialogService::Instance().OpenDialog<DiviVoriJoinDialog>(Folder + "DuckRaceJoinDialog");
  // Marks the invitation as seen, which stops CanJoin from offering it again by itself.
  Race().OnJoinDialogShown();
}
void DuckRaceDialogs::ShowRace() {
  const auto state = Race().GetState();
  // The state is checked before the connection, so a player without a race to show is not told
  // about the internet.
  if ((state != Playing && state != WaitingForClaim) || !IsOnline()) return;
  // The number picks the template by name, so it has to stay within the range the templates cover:
  // with no opponents known it becomes 2 and opens DuckRaceInfoDialog_2Opponents.
  const auto opponents = std::clamp<size_t>(Race().Opponents().All().size(), 2, DuckRaceOpponents::Most);
  DialogService::Instance().OpenDialog<DuckRaceInfoDialog>(
      fmt::format("{}DuckRaceInfoDialog_{}Opponents", Folder, opponents), state == WaitingForClaim);
  Race().OnMainDialogShown();
}
void DuckRaceDialogs::ShowPrize() {
  auto prize = Race().TakePrize();
  if (prize.empty()) return;
  GenericRewardFlowController::Start(
      Folder + "DuckRaceClaimDialog",
      {.Rewards = std::move(prize), .Claim = "DiviVoriRewardClaim", .ShouldAddDelayedRewards = true});
}

void DuckRaceDialogs::JoinRace(const Callback<>& onSearch) {
  // Given for both callbacks of the nickname dialog, so the search begins whichever of them is
  // run.
  const Callback<> whenNamed{&Race(), [onSearch] { SearchOpponents(onSearch); }};
  SetNicknameDialog::TryOpen("DiviVoriJoin", whenNamed, whenNamed);
}
void DuckRaceDialogs::SearchOpponents(const Callback<>& onSearch) {
  auto& dialog = DialogService::Instance().CreateDialog<OpponentSearchDialog>(Folder + "DiviVoriOpponentSearchDialog");
  dialog.Initialize(0);
  dialog.Show(false);
  // The search is already on screen when the dialog before it closes.
  onSearch();
  Race().TryJoinEvent({&dialog, [&dialog](bool hasBegun) {
    // After a successful join the search stays for another 2.5 to 4 seconds before the gift or the
    // race follows. A failed one closes at once.
    if (hasBegun) return dialog.CloseAfter(Random::Instance().Float(2.5f, 4), [] { ShowGiftAndRace(); });
    dialog.Close();
    Tell("mine_dash_join_failed");
  }});
}
}  // namespace game
