/*
 * Opens card packs and visits the album for the pictures of the home tour. Both steps ask
 * CollectionService first: while no season is played, no pack is opened, and of the album only the
 * page is filmed. The dialogs are opened by calls and not by the taps that would lead a player to
 * them, and they are closed before the next ones open.
 */
#include "app/demo/HomeTour.h"

#include "collection/album/CollectionSetDialog.h"
#include "collection/album/SetCardView.h"
#include "collection/dialogs/CollectionBookendDialog.h"
#include "collection/dialogs/CollectionPageBadgeDialog.h"
#include "collection/ducks/DuckChestDialog.h"
#include "collection/packs/PackShow.h"
#include "collection/season/CollectionService.h"
#include "collection/trade/CollectionRequestCardDialog.h"
#include "collection/trade/CollectionSendCardDialog.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "player/CardPacks.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

using namespace engine;

// Sets that these packs complete are celebrated, too.
void HomeTour::OpenCardPacks() {
  if (!game::CollectionService::Instance().IsPlaying()) return;
  for (const auto pack : {game::InventoryType::Pack4, game::InventoryType::PackGold, game::InventoryType::WildCard}) {
    // The word Demo links two steps: the pack is claimed for that reason, and TakeOpened below
    // asks with the same word.
    game::ClaimService::Instance().ClaimReward({pack, 1}, [] {}, {.Reason = game::ClaimReason{"Demo"}});
    const auto show = game::ScopeManager::Instance().CreateTask(
        game::ServiceScopeType::MainSceneScope,
        game::PackShow::PlayToTheEnd(game::CardPacks::Instance().TakeOpened("Demo"), Vec3(0)));
    // Runs the frames in which the show plays, and asks before each picture whether it is over.
    TapThrough("pack", [&show] { return show.IsCompleted(); });
  }
}

static void OpenLesson() {
  game::DialogService::Instance().OpenDialog<game::GenericStepTutorialDialog>(
      "Dialogs/Tutorial/CollectionPageTutorial");
}
static void OpenBookend(const char* path) {
  game::DialogService::Instance().OpenDialog<game::CollectionBookendDialog>(path);
}

// Shows the album of the server's season: a set, a card of it, and the dialogs that open from the page.
void HomeTour::ShowAlbum() {
  auto& season = game::CollectionService::Instance();
  season.SawStartDialog();
  game::MainSceneUI::Instance().ChangePage(game::Pages::CollectionPageIndex, false);
  Film("album", 2.4, 0.8);
  if (season.IsPlaying()) {
    game::CollectionSetDialog::Open(game::SetId(1));
    Run(1);
    Picture("album-set");
    auto& dialogs = game::DialogService::Instance();
    const auto& set = *dialogs.GetOpenedTopDialog<game::CollectionSetDialog>();
    // Looks for a card in the tree of the set's dialog and clicks its button, so the set has to be
    // open until here.
    set.Object().GetInTree<game::SetCardView>()->Object().Get<game::ActionButton>()->Click();
    Run(1);
    Picture("album-card");
    dialogs.CloseAllDialogsSilent();
    // A new dialog needs only a row here. The loop opens it, saves two pictures, after 1.5 and
    // after 3 seconds, and closes it. Plain function pointers are enough, because the lambdas
    // capture nothing.
    constexpr std::pair<const char*, void (*)()> others[] = {
        {"album-ducks", [] { game::DuckChestDialog::TryOpen(); }},
        {"album-badge", game::CollectionPageBadgeDialog::Open},
        {"album-ask", [] { game::CollectionRequestCardDialog::Open({}); }},
        {"album-send", [] { game::CollectionSendCardDialog::Open(401, {}); }},
        {"album-start", [] { OpenBookend(game::CollectionBookendDialog::Start); }},
        {"album-gold", [] { OpenBookend(game::CollectionBookendDialog::SecondStageStart); }},
        {"album-end", [] { OpenBookend(game::CollectionBookendDialog::End); }},
        {"album-lesson", OpenLesson}};
    for (const auto& [name, open] : others) {
      open();
      Film(name, 3, 1.5);
      dialogs.CloseAllDialogsSilent();
    }
  }
  // Also reached when no season is played, so the tour goes on from the home page either way.
  game::MainSceneUI::Instance().ChangePage(game::Pages::HomePageIndex, false);
}
