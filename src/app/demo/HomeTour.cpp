/*
 * Takes a player of a chosen level through the home screen and saves pictures of what opens there.
 * Visit first sets up the player and the key challenge, then opens the main scene, and only then
 * calls the other steps. These share one running game: coins, lives, level and open dialogs carry
 * over from one to the next, so a change in their order can change the pictures. With a window the
 * tour ends after the setting up.
 */
#include "app/demo/HomeTour.h"

#include <eventMetaData.pb.h>

#include <algorithm>

#include "abtest/AbAndSegmentRelatedDataMediator.h"
#include "app/Options.h"
#include "collection/dialogs/CollectionShowDialog.h"
#include "collection/packs/HomePageCrateRewardService.h"
#include "collection/season/CollectionService.h"
#include "events/EventType.h"
#include "events/EventsDataService.h"
#include "events/crownrush/CrownRushEventService.h"
#include "events/crownrush/CrownRushInfoDialog.h"
#include "events/dailybonus/DailyBonusClaimDialog.h"
#include "events/dailybonus/DailyBonusGift.h"
#include "events/dailybonus/DailyBonusService.h"
#include "events/marathon/MarathonEventService.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/home/LevelWonAnimationFlowTask.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/settings/SettingsDialog.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "player/UserService.h"
#include "social/account/AccountDeletionDialogs.h"
#include "social/account/SignInDialog.h"
#include "social/inbox/InboxDialog.h"
#include "social/legal/CcpaDialog.h"
#include "social/profile/ProfileDialog.h"
#include "startup/scenes/SceneManager.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

using namespace engine;

// Starts a key challenge. A player whose level is high enough wins seven keys in it, which pay for its first two steps.
static void WinKeys() {
  game::EventsDataService::Catalogue catalogue;
  auto& event = *catalogue.Add();
  event.set_type(game::EventType::Marathon);
  event.set_id(1);
  // The event began a minute ago and ends 180000 seconds, which is 50 hours, after its start, so
  // it is already running when it is received.
  event.set_startdate(int(game::TimeService::Instance().CurrentTimeInSeconds()) - 60);
  event.set_enddate(event.startdate() + 180000);
  event.set_data(R"({"marathon_type": 2, "steps": [{"step": 1, "target": 3, "reward": {"reward_type": 2, "amount": 20}},
    {"step": 2, "target": 3, "reward": {"reward_type": 12, "amount": 1}},
    {"step": 3, "target": 5, "reward": {"reward_type": 30, "amount": 1800}}]})");
  game::EventsDataService::Instance().OnEventDataListReceived(catalogue);
  if (!game::MarathonEventService::Instance().IsPlaying()) return;
  game::UserService::Instance().OnLevelStart();
  // Six keys pay for the first two steps, 3 and 3, and the seventh is left over for the 5 of the
  // third.
  for (int i = 0; i < 7; ++i) game::MarathonEventService::Instance().IncreaseCollectCount();
  game::UserService::Instance().OnLevelWon(3, 0);
}

void HomeTour::Visit() {
  OpenGame();
  FinishSceneChange();
  auto& inventory = game::InventoryService::Instance();
  // One level below the wanted one, because the win in WinKeys may raise it. The lowest is 1:
  // --home 50 begins at 49, and --home 1 at 1.
  inventory.SetCurrentLevel(std::max(_options.Home - 1, 1));
  inventory.SetItemAmount(game::InventoryType::Coin, 1240);
  game::LifeService::Instance().TryUseLife();
  WinKeys();
  inventory.SetCurrentLevel(_options.Home);  // if no keys are played yet, WinKeys has not won a level
  // Opened only now, so that the home screen begins with the level, the coins and the keys that
  // were set above.
  game::SceneManager::Instance().OpenMainScene();
  FinishSceneChange();
  // The end of a level asks for this, too: without news from the server the home screen shows no new event.
  game::AbAndSegmentRelatedDataMediator::Instance().TrySendAbAndSegmentRelatedDataCommand();
  if (!_options.Headless) return _engine.Run();  // somebody looks around by hand
  for (int i = 0; i < 9; ++i) {
    Run(0.5);
    Picture("home");
  }
  if (game::DialogService::Instance().IsAnyActiveDialog()) {  // such as that of a new pack of things
    game::DialogService::Instance().CloseCurrentDialog(true);
    Film("home-go", 1.5);
  }
  ShowPages();
  VisitTeams();
  // ShowPages and the visit to the teams lead away from the home page, and the steps that follow
  // start from it.
  game::MainSceneUI::Instance().ChangePage(game::Pages::HomePageIndex, false);
  OpenInbox();
  ShowAlbum();
  WinLevel();

  GoShopping();
  // Both dialogs below get this same list, so their pictures can be compared.
  const std::vector<game::RewardData> many{{game::InventoryType::Coin, 500},
                                           {game::InventoryType::UnlimitedLife, 7200},
                                           {game::InventoryType::MagnetBooster, 2},
                                           {game::InventoryType::LightningBooster, 1},
                                           {game::InventoryType::UnlimitedTimeBooster, 1800}};
  ShowRewards("reward", "Dialogs/RewardDialog", {{game::InventoryType::Coin, 250}});
  ShowRewards("reward-many", "Dialogs/RewardDialog", many);
  ShowRewards("reward-chest", "Dialogs/ChestDialog", many);
  OpenCardPacks();
  OpenGifts();
  LookAtCrown();
  OpenTiles();
  ShowSpaceTrip();
  ShowSeasonPass();
  ShowMerge();
  ShowTeamEvents();
  ShowSettings();
  ShowMessages();
  ShowProfile();
  // ShowProfile leaves its dialog open, so it is closed here.
  game::DialogService::Instance().CloseCurrentDialog(false);
  // Asks for the level of the command line and not for the present one: --home 99 skips the super
  // ball, although WinLevel has raised the player from 99 to 100.
  if (_options.Home >= SuperBallLevel) ShowSuperBall();
  LoseLevel();
}

void HomeTour::ShowPages() {
  constexpr std::pair<int, const char*> pages[] = {{game::Pages::LeaderboardPageIndex, "leaderboard"},
                                                   {game::Pages::PackJourneyPageIndex, "journey"}};
  for (const auto& [page, name] : pages) {
    game::MainSceneUI::Instance().ChangePage(page, true);
    Run(0.2);
    Picture(name);  // while it comes in
    Run(1);
    Picture(name);
  }
}

// What the home screen shows after the player's level was won.
void HomeTour::WinLevel() {
  auto& inventory = game::InventoryService::Instance();
  inventory.SetCurrentLevel(inventory.CurrentLevel() + 1);
  // Static, so that the lambda below can pass it on without capturing it. The same 25 coins go to
  // the inventory and to the animation, which have to agree.
  static constexpr int coins = 25;
  inventory.AddItemAmount(game::InventoryType::Coin, coins);
  // The card pack of its crate, while a season is played.
  game::ClaimService::Instance().ClaimReward(game::CollectionService::Instance().TryGetCrateReward(3), [] {},
                                             {.Reason = game::ClaimReason{game::HomePageCrateRewardService::Claim}});
  // As if the player came from the level.
  const auto show = [] {
    const std::map<int, int> collected{{4, 6}, {9, 9}, {17, 9}, {21, 6}, {30, 9}, {42, 6}};
    std::make_shared<game::LevelWonAnimationFlowTask>(collected, coins)->Register();
  };
  game::SceneManager::Instance().ChangeScene({.Target = game::SceneEnum::MainScene, .OnScopeCreated = show});
  FinishSceneChange();
  Film("home-won", 5, 0.1);
  // The condition is asked before the first picture, so this is over at once if no such dialog is
  // open.
  TapThrough("home-won",
             [] { return !game::DialogService::Instance().IsDialogWithTypeActive<game::CollectionShowDialog>(); });
}

// The player gets the rewards, and taps when he has seen them.
void HomeTour::ShowRewards(const char* name, const char* dialog, const std::vector<game::RewardData>& rewards) {
  // The same list goes to both calls: this one claims the rewards, and the flow below shows them.
  game::ClaimService::Instance().ClaimRewards(rewards, [] {}, {.IsSeenArriving = true});
  const auto flow = game::GenericRewardFlowController::Start(dialog, {.Rewards = rewards});
  Film(name, 2.4);
  // The film before this tap shows the rewards as they are offered, and the one after it how they
  // are taken. The frames that follow let the flow end, so that the next step does not begin in
  // the middle of it.
  game::DialogService::Instance().CurrentDialog()->Object().GetInTree<game::ActionButton>()->Click();
  Film(name, 2.4);
  while (!flow.IsCompleted()) Frame();
}

// The player looks for three alike on the board of the daily bonus.
void HomeTour::OpenGifts() {
  auto& bonus = game::DailyBonusService::Instance();
  bonus.InformDailyBonusAvailability(true);
  if (!bonus.IsDailyBonusAvailable()) return;
  Run(1);
  Picture("bonus-tile");
  game::DailyBonusClaimDialog::Open(false);
  Run(1);
  Picture("bonus-gifts");
  for (auto* gift : game::DialogService::Instance().CurrentDialog()->Object().GetAllInTree<game::DailyBonusGift>()) {
    gift->Object().Get<game::ActionButton>()->Click();
    Film("bonus-gifts", 0.5, 0.25);
    // Once the service has no board any more, the gifts that are left stay closed.
    if (!game::DailyBonusService::Board()) break;
  }
  Film("bonus-won", 7);
}

// What three wins in a row bring into the next level.
void HomeTour::LookAtCrown() {
  // The stage is set directly, without three levels being won.
  game::CrownRushEventService::Instance().ForceSetStage(3);
  game::PrelevelDialog::Open(0);
  Run(1);
  Picture("level");
  game::CrownRushInfoDialog::Open({});
  Run(1);
  Picture("crown");
  game::DialogService::Instance().CloseAllDialogs();
}

// Names the pictures of OpenTiles. The three offers share a name, and a type without a case is
// called tile; the number that Picture puts in front keeps the files apart.
static const char* NameOf(game::DisplayType tile) {
  using enum game::DisplayType;
  switch (tile) {
    case KeyChallenge:
      return "keys";
    case TeamChest:
      return "chest";
    case JetpackRide:
      return "jetpack";
    case HelmetRush:
      return "helmets";
    case DiviVori:
      return "ducks";
    case SpaceTrip:
      return "spacetrip";
    case RiriDuda:
      return "race";
    case TeamBattle:
      return "battle";
    case MissionCenter:
      return "missions";
    case TreasureCave:
      return "cave";
    case Merge:
      return "merge";
    case ItemHunt:
      return "hunt";
    case RivetPass:
      return "pass";
    case SuperBall:
      return "superball";
    case CoinFrenzy:
      return "frenzy";
    case StarterOffer:
    case SpecialOffer1:
    case SpecialOffer2:
      return "offer";
    case DailyBonus:
      return "bonus";
    case NoAdsOffer:
      return "ad";
  }
  return "tile";
}
// Opens what each tile leads to.
void HomeTour::OpenTiles() {
  const auto tiles = game::MenuDisplayService::Instance().Displays();
  for (const auto& [type, tile] : tiles) {
    // A type may have no tile, or one that is not active, and then there is nothing to click.
    if (!tile || !tile->Active()) continue;
    tile->View().Button().Click();
    Run(1.5);
    Picture(NameOf(type));
    game::DialogService::Instance().CloseAllDialogsSilent();
  }
}

// Friends have sent lives, and one of them flies up to the others.
void HomeTour::OpenInbox() {
  auto& inbox = game::InboxService::Instance();
  // Opened before the lives arrive, so that the first picture has the inbox as it was, and the
  // second shows the new entries coming into an open dialog.
  game::InboxDialog::Open();
  Run(1);
  Picture("inbox");
  inbox.AddInboxLife(1, game::InboxSourceType::TeamHelp, "Cogsworth", 2000);
  inbox.AddInboxLife(1, game::InboxSourceType::Chest, "", -1);
  inbox.AddInboxLife(2, game::InboxSourceType::TeamHelp, "Marigold", 2004);
  Run(0.5);
  Picture("inbox");
  // Spends a life first, so that the one taken from the inbox can make up for it.
  game::LifeService::Instance().TryUseLife();
  game::DialogService::Instance().CurrentDialog()->Object().GetInTree<game::InboxLifeEntry>()->Get();
  Film("inbox", 1.2, 0.2);
  game::DialogService::Instance().CloseAllDialogsSilent();
}

// Gives each dialog a second to appear, saves one picture under its name and closes it before the
// next. The functions have to open their dialogs and nothing more, since the waiting and the
// closing are done here.
void HomeTour::ShowEach(const std::vector<std::pair<const char*, std::function<void()>>>& dialogs) {
  for (const auto& [name, open] : dialogs) {
    open();
    Run(1);
    Picture(name);
    game::DialogService::Instance().CloseAllDialogsSilent();
  }
}

void HomeTour::ShowSettings() {
  ShowEach({{"settings", game::SettingsDialog::Open},
            {"account-sign-in", game::SignInDialog::Open},
            {"account-sign-out", game::SignOutConfirmDialog::Open},
            {"account-delete", game::AccountDeletionInfoDialog::Open},
            {"account-delete-surely", game::AccountDeletionConfirmDialog::Open},
            {"account-deletion", game::AccountDeletionInProgressDialog::Open},
            {"account-privacy", game::CcpaDialog::Open}});
}

void HomeTour::ShowProfile() {
  game::DialogService::Instance().OpenDialog<game::ProfileDialog>("Dialogs/Profile/ProfileDialog", false);
  // Each path leads from the dialog's own object to a tab with a button, so it has to match the
  // names in the dialog's template. All three pictures share a name and differ by their number.
  for (const auto* tab : {"Content/Avatars/Tab", "Content/Frames/Tab", "Content/Badges/Tab"}) {
    game::DialogService::Instance().CurrentDialog()->Object().Find(tab)->Get<game::ActionButton>()->Click();
    Run(0.5);
    Picture("account-profile");
  }
}
