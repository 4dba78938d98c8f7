#include "app/Demo.h"

#include <SuperBall/superBallState.pb.h>
#include <eventMetaData.pb.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstdio>

#include "abtest/AbAndSegmentRelatedDataMediator.h"
#include "abtest/AbTestService.h"
#include "app/Options.h"
#include "collection/album/CollectionSetDialog.h"
#include "collection/album/SetCardView.h"
#include "collection/dialogs/CollectionBookendDialog.h"
#include "collection/dialogs/CollectionPageBadgeDialog.h"
#include "collection/dialogs/CollectionShowDialog.h"
#include "collection/ducks/DuckChestDialog.h"
#include "collection/packs/HomePageCrateRewardService.h"
#include "collection/packs/PackShow.h"
#include "collection/season/CollectionService.h"
#include "collection/trade/CollectionRequestCardDialog.h"
#include "collection/trade/CollectionSendCardDialog.h"
#include "engine/Engine.h"
#include "engine/device/Keyboard.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/input/Input.h"
#include "events/EventType.h"
#include "events/EventsDataService.h"
#include "events/crownrush/CrownRushEventService.h"
#include "events/crownrush/CrownRushInfoDialog.h"
#include "events/dailybonus/DailyBonusClaimDialog.h"
#include "events/dailybonus/DailyBonusGift.h"
#include "events/dailybonus/DailyBonusService.h"
#include "events/marathon/MarathonEventService.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "events/spacetrip/SpaceTripGameDialog.h"
#include "events/spacetrip/SpaceTripJoinDialog.h"
#include "events/spacetrip/board/SpaceTripGameController.h"
#include "events/teambattle/TeamBattleFlow.h"
#include "events/teamchest/TeamChestEventService.h"
#include "events/teamchest/TeamChestFlow.h"
#include "gameplay/demo/ScriptedPlayer.h"
#include "gameplay/session/GameManager.h"
#include "levels/data/FileService.h"
#include "levels/data/LevelDataService.h"
#include "levels/data/LevelDataUtils.h"
#include "levels/data/LevelPair.h"
#include "levels/dialogs/OutOfLivesDialog.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "levels/pictures/ScreenshotBatch.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/LevelWonAnimationFlowTask.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/settings/SettingsDialog.h"
#include "modes/merge/MergeFlow.h"
#include "modes/merge/board/MergeGameBoard.h"
#include "modes/merge/dialogs/MergeInfoDialog.h"
#include "modes/rescue/feature/RescueLevelDataService.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescuePlayer.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "player/UserService.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "shop/claim/PurchaseStoreSelectionDialog.h"
#include "shop/frenzy/CoinFrenzyInfoDialog.h"
#include "shop/offers/SingleOfferDialog.h"
#include "shop/offers/SingleOfferService.h"
#include "shop/pass/RivetPassEventService.h"
#include "social/account/AccountDeletionDialogs.h"
#include "social/account/SignInDialog.h"
#include "social/chat/lives/LifeRequestRow.h"
#include "social/inbox/InboxDialog.h"
#include "social/legal/CcpaDialog.h"
#include "social/profile/ProfileDialog.h"
#include "social/teams/SocialPage.h"
#include "startup/scenes/SceneManager.h"
#include "superball/SuperBallService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/PoolableScrollContent.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

using namespace engine;

namespace {
const std::vector<game::RewardData> FiveRewards = {{game::InventoryType::Coin, 500},
                                                   {game::InventoryType::UnlimitedLife, 7200},
                                                   {game::InventoryType::MagnetBooster, 2},
                                                   {game::InventoryType::LightningBooster, 1},
                                                   {game::InventoryType::UnlimitedTimeBooster, 1800}};

// From this level on players have a super ball, and here it is explained.
constexpr int SuperBallLevel = 100;
void JoinSuperBall(int progress, bool isLessonDue) {
  game::pb::SuperBallState state;
  state.set_progress(progress);
  state.set_iswaitingfortutorial(isLessonDue);
  game::SuperBallService::Instance().OnMetaSyncNeeded(state, 1);  // whatever a server has said before
}

class Demo {
 public:
  Demo(Engine& engine, const Options& options) : _engine(engine), _options(options) {}
  bool Play();
  bool PlayRescue();
  void VisitHome();
  bool VisitLevels();
  bool VisitLevelFiles();

 private:
  static constexpr double FrameTime = 1.0 / 60;
  static constexpr int FramesPerFilmPicture = 4;

  static game::GameState State() {
    const auto* manager = game::GameManager::Find();
    return manager ? manager->State() : game::GameState::Undefined;
  }
  void Frame();
  void Run(double seconds);
  void OpenGame();
  void FinishSceneChange() {
    while (game::SceneManager::Instance().SceneChangeInProgress()) Frame();
  }
  void WaitForLevel();
  void OpenFirstLevel();
  void OpenLevel(int level);
  void OpenLoadedLevel();
  void Film(const char* what, double seconds, double every = 0.3);
  void ShowRewards(const char* name, const char* dialog, const std::vector<game::RewardData>& rewards);
  void ShowSuperBall();
  void ShowSpaceTrip();
  void ShowSeasonPass();
  void ShowMerge();
  void ShowTeamEvents();
  void WinLevel();
  void GoShopping();
  void VisitTeams();
  void OpenInbox();
  void TalkToTeam();
  void OpenCardPacks();
  void TapThrough(const char* name, const std::function<bool()>& isOver);
  void FinishPurchase();
  void ShowCoinMachine();
  void OpenGifts();
  void LookAtCrown();
  void OpenTiles();
  void ShowSettings();
  void ShowAlbum();
  void ShowProfile();
  void Save(const std::string& name) const;
  void Picture(const char* what) { Save(fmt::format("{:02}-{}", ++_saved, what)); }

  Engine& _engine;
  const Options& _options;
  int _saved = 0;
  int _frames = -1;  // since the level began; negative before
};

void Demo::Save(const std::string& name) const {
  if (_options.Pictures.empty()) return;
  const auto file = _options.Pictures / (name + ".png");
  if (!Drawing::Instance().SavePicture(file)) return;
  std::printf("%s\n", file.c_str());
  constexpr double megabyte = 1 << 20;
  if (const auto& costs = Drawing::Instance().Costs; _options.Stats)
    std::printf("  %d draws, %lld triangles, %.1f MB of textures\n", costs.Draws, (long long)costs.Triangles,
                double(costs.TextureBytes) / megabyte);
}

void Demo::Frame() {
  _engine.Frame(FrameTime);
  if (_engine.IsQuitting()) throw std::runtime_error("closed before the end");
  if (_frames < 0) return;
  const double time = _frames * FrameTime;
  if (time >= _options.FilmStart && time < _options.FilmEnd && _frames % FramesPerFilmPicture == 0)
    Save(fmt::format("film-{:06.2f}", time));
  ++_frames;
}
void Demo::Run(double seconds) {
  for (double time = 0; time < seconds; time += FrameTime) Frame();
}

void Demo::OpenGame() {
  Scene::Instance().Open("Scenes/Startup");
  while (!game::ScopeManager::Instance().IsScopeActive(game::ServiceScopeType::UserDataScope)) Frame();
}

// The loading screen is still going away when the heap begins to fall.
void Demo::WaitForLevel() {
  while (game::SceneManager::Instance().SceneChangeInProgress() && State() != game::GameState::Playing) Frame();
}
void Demo::OpenFirstLevel() {
  OpenGame();
  Picture("start");
  // A server first takes its player home, and says what it tries out with him.
  constexpr double longestAnswer = 10;
  for (double time = 0; _options.Live && !game::AbTestService::Instance().HasConsumedAbTests() && time < longestAnswer;
       time += FrameTime)
    Frame();
  WaitForLevel();
  const bool isPlaying = State() == game::GameState::Playing;  // a player who is not new comes home first
  if (isPlaying && _options.Demo == game::InventoryService::Instance().CurrentLevel()) return;
  OpenLevel(_options.Demo);
}
void Demo::OpenLevel(int level) {
  FinishSceneChange();
  game::InventoryService::Instance().SetCurrentLevel(level);
  if (level >= SuperBallLevel) JoinSuperBall(10, level == SuperBallLevel);
  // As the home screen does: the panels take the level's colours.
  if (!game::LevelDataService::Instance().LoadCurrentLevel()) std::printf("level %d: cannot be loaded\n", level);
  OpenLoadedLevel();
}
void Demo::OpenLoadedLevel() {
  game::SceneManager::Instance().OpenGameplayScene();
  while (State() == game::GameState::Playing) Frame();  // the level before it
  WaitForLevel();
}

bool Demo::Play() {
  OpenFirstLevel();
  _frames = 0;
  Run(0.4);
  Picture("throw");
  Run(2.5);
  Picture("begin");

  game::ScriptedPlayer player;
  double time = 0, nextPicture = 5;
  for (; State() == game::GameState::Playing && time < 600; time += FrameTime) {
    player.Step();
    Frame();
    if (time < nextPicture) continue;
    Picture("play");
    nextPicture *= 2;
  }
  const bool isWon = State() == game::GameState::Won;
  std::printf("level %d: %s after %.1f s\n", _options.Demo, isWon ? "won" : "not won", _frames * FrameTime);
  for (const double pause : {2, 3, 3}) {
    Run(pause);
    Picture("end");
  }
  return isWon;
}

bool Demo::PlayRescue() {
  OpenGame();
  FinishSceneChange();
  if (game::InventoryService::Instance().CurrentLevel() < 3) game::InventoryService::Instance().SetCurrentLevel(3);
  if (!game::RescueLevelDataService::Instance().TryLoadRescueLevel(_options.Rescue)) return false;
  game::SceneManager::Instance().OpenRescueGameplayScene();
  const auto state = [] {
    const auto* level = game::RescueGameManager::Find();
    return level ? level->State() : game::RescueGameState::Undefined;
  };
  while (state() == game::RescueGameState::Undefined && game::SceneManager::Instance().SceneChangeInProgress()) Frame();
  if (!_options.Headless) return true;
  _frames = 0;
  Run(0.3);
  Picture("begin");
  Run(2);
  Picture("begin");
  game::RescuePlayer player;
  double time = 0, nextPicture = 4;
  for (; state() == game::RescueGameState::Playing && time < 600; time += FrameTime) {
    player.Step();
    Frame();
    if (time < nextPicture) continue;
    Picture("play");
    nextPicture *= 1.6;
  }
  const bool isWon = state() == game::RescueGameState::Winning;
  std::printf("%s: %s after %.1f s\n", _options.Rescue.c_str(), isWon ? "won" : "not won", _frames * FrameTime);
  Film("end", 6, 0.4);
  return isWon;
}

bool Demo::VisitLevels() {
  OpenGame();
  bool areAllOpen = true;
  for (int level = _options.FirstLevel; level <= _options.LastLevel; ++level) {
    OpenLevel(level);
    const bool isOpen = State() == game::GameState::Playing;
    areAllOpen &= isOpen;
    if (!isOpen) std::printf("level %d: cannot be played\n", level);
    Run(3);  // until the heap has come to rest
    Save(fmt::format("level-{:04}", level));
  }
  return areAllOpen;
}

bool Demo::VisitLevelFiles() {
  const game::DSBatchConfig config{_options.LevelFiles, _options.Pictures};
  if (const std::string error = config.FindError(); !error.empty()) {
    std::fprintf(stderr, "%s\n", error.c_str());
    return false;
  }
  OpenGame();
  game::DSScreenshotProxy batch(config, config.FindLevels());
  for (; batch.HasMoreLevels(); batch.MoveToNext()) {
    const auto file = *batch.GetCurrentLevelFile();
    const std::string name = file.stem();
    const auto level = game::FileService::LoadLevelData(file);
    const auto sizes = level ? game::LevelDataService::CreateDummyLevelBaseData(*level) : game::LevelBaseData();
    const std::string fault = level ? game::LevelDataUtils::FindFault(sizes, *level) : "it is no level";
    if (fault.empty()) {
      FinishSceneChange();
      game::LevelDataService::Instance().LoadSaveData({sizes, *level}, level->no(), 1);
      OpenLoadedLevel();
    }
    if (!fault.empty() || State() != game::GameState::Playing) {
      batch.AddEntry(game::DSScreenshotEntry::Failed(file, name, fault.empty() ? "it cannot be played" : fault));
      continue;
    }
    Run(3);  // until the heap has come to rest
    Save(name);
    batch.AddEntry(game::DSScreenshotEntry::Success(file, _options.Pictures / (name + ".png"), level->name()));
  }
  return batch.SaveManifest() && batch.Manifest.FailureCount == 0;
}

void Demo::Film(const char* what, double seconds, double every) {
  for (double time = 0; time < seconds; time += every) {
    Run(every);
    Picture(what);
  }
}
// The player gets them, and taps when he has seen them.
void Demo::ShowRewards(const char* name, const char* dialog, const std::vector<game::RewardData>& rewards) {
  game::ClaimService::Instance().ClaimRewards(rewards, [] {}, {.IsSeenArriving = true});
  const auto flow = game::GenericRewardFlowController::Start(dialog, {.Rewards = rewards});
  Film(name, 2.4);
  game::DialogService::Instance().CurrentDialog()->Object().GetInTree<game::ActionButton>()->Click();
  Film(name, 2.4);
  while (!flow.IsCompleted()) Frame();
}

// There is a key challenge, and whose level is high enough has won seven keys: they pay for its first two steps.
void WinKeys() {
  game::EventsDataService::Catalogue catalogue;
  auto& event = *catalogue.Add();
  event.set_type(game::EventType::Marathon);
  event.set_id(1);
  event.set_startdate(int(game::TimeService::Instance().CurrentTimeInSeconds()) - 60);
  event.set_enddate(event.startdate() + 180000);
  event.set_data(R"({"marathon_type": 2, "steps": [{"step": 1, "target": 3, "reward": {"reward_type": 2, "amount": 20}},
    {"step": 2, "target": 3, "reward": {"reward_type": 12, "amount": 1}},
    {"step": 3, "target": 5, "reward": {"reward_type": 30, "amount": 1800}}]})");
  game::EventsDataService::Instance().OnEventDataListReceived(catalogue);
  if (!game::MarathonEventService::Instance().IsPlaying()) return;
  game::UserService::Instance().OnLevelStart();
  for (int i = 0; i < 7; ++i) game::MarathonEventService::Instance().IncreaseCollectCount();
  game::UserService::Instance().OnLevelWon(3, 0);
}

// What the home screen shows after the player's level was won.
void Demo::WinLevel() {
  auto& inventory = game::InventoryService::Instance();
  inventory.SetCurrentLevel(inventory.CurrentLevel() + 1);
  static constexpr int coins = 25;
  inventory.AddItemAmount(game::InventoryType::Coin, coins);
  // The card pack of its crate, while a season is played.
  game::ClaimService::Instance().ClaimReward(game::CollectionService::Instance().TryGetCrateReward(3), [] {},
                                             {.Reason = game::ClaimReason{game::HomePageCrateRewardService::Claim}});
  // As if he came from the level.
  const auto show = [] {
    const std::map<int, int> collected{{4, 6}, {9, 9}, {17, 9}, {21, 6}, {30, 9}, {42, 6}};
    std::make_shared<game::LevelWonAnimationFlowTask>(collected, coins)->Register();
  };
  game::SceneManager::Instance().ChangeScene({.Target = game::SceneEnum::MainScene, .OnScopeCreated = show});
  FinishSceneChange();
  Film("won", 5, 0.1);
  TapThrough("won",
             [] { return !game::DialogService::Instance().IsDialogWithTypeActive<game::CollectionShowDialog>(); });
}

// The player looks for three alike on the board of the daily bonus.
void Demo::OpenGifts() {
  auto& bonus = game::DailyBonusService::Instance();
  bonus.InformDailyBonusAvailability(true);
  if (!bonus.IsDailyBonusAvailable()) return;
  Run(1);
  Picture("tile");
  game::DailyBonusClaimDialog::Open(false);
  Run(1);
  Picture("gifts");
  for (auto* gift : game::DialogService::Instance().CurrentDialog()->Object().GetAllInTree<game::DailyBonusGift>()) {
    gift->Object().Get<game::ActionButton>()->Click();
    Film("gifts", 0.5, 0.25);
    if (!game::DailyBonusService::Board()) break;
  }
  Film("bonus", 7);
}

// What three wins in a row bring into the next level.
void Demo::LookAtCrown() {
  game::CrownRushEventService::Instance().ForceSetStage(3);
  game::PrelevelDialog::Open(0);
  Run(1);
  Picture("level");
  game::CrownRushInfoDialog::Open({});
  Run(1);
  Picture("crown");
  game::DialogService::Instance().CloseAllDialogs();
}

// Where each tile leads.
void Demo::OpenTiles() {
  const auto tiles = game::MenuDisplayService::Instance().Displays();
  for (const auto& [type, tile] : tiles) {
    if (!tile || !tile->Active()) continue;
    tile->View().Button().Click();
    Run(1.5);
    Picture("opened");
    game::DialogService::Instance().CloseAllDialogsSilent();
  }
}

// The last level that leads to it is won. It wakes, waits for a tap, and goes along into the next level.
void Demo::ShowSuperBall() {
  JoinSuperBall(9, false);
  const auto win = [] {
    game::UserService::Instance().OnLevelStart();
    game::MainSceneTutorialService::Instance().SetCanShowTutorial(false);  // no other tile is explained meanwhile
    game::UserService::Instance().OnLevelWon(3, 0);
  };
  game::SceneManager::Instance().ChangeScene({.Target = game::SceneEnum::MainScene, .OnScopeCreated = win});
  FinishSceneChange();
  Film("ball", 6);
  game::DialogService::Instance().CurrentDialog()->CloseByBackButton();
  Film("ball", 2.4);
  game::SuperBallService::Instance().OnDisplayClick();
  Run(1);
  Picture("ball");
  game::DialogService::Instance().CloseCurrentDialog(false);
  game::MainSceneUI::Instance().HomePage().PlayButton().ShowPrelevelDialog();
  Run(1);
  Picture("ball");
  game::DialogService::Instance().CloseCurrentDialog(false);
}

// The balls of a won level fly into the tile. Then one is shot, and the player sees what the board has brought.
void Demo::ShowSpaceTrip() {
  if (!game::SpaceTripEventService::Instance().IsPlaying()) return;
  const auto win = [] {
    game::SpaceTripEventService::Instance().OnLevelStart();
    game::SpaceTripEventService::Instance().OnLevelWon(3);
  };
  win();
  game::SceneManager::Instance().ChangeScene({.Target = game::SceneEnum::MainScene, .OnScopeCreated = win});
  FinishSceneChange();
  Film("balls", 4);
  auto& dialogs = game::DialogService::Instance();
  dialogs.CloseAllDialogs();
  game::SpaceTripJoinDialog::Open();
  Run(1);
  Picture("trip");
  dialogs.CloseCurrentDialog(false);
  game::SpaceTripGameDialog::Open();
  Film("trip", 2.4, 0.8);
  dialogs.CurrentDialog()->Object().GetInTree<game::SpaceTripGameController>()->ShootBall(1.3f);
  Film("shot", 9);
  dialogs.CloseCurrentDialog(false);
  Film("prizes", 3, 1);
  dialogs.CloseAllDialogs();
}

// Stars drive in rivets, and the player takes a first reward. Then he buys the golden side.
void Demo::ShowSeasonPass() {
  auto& pass = game::RivetPassEventService::Instance();
  auto& dialogs = game::DialogService::Instance();
  const auto click = [&](const char* button) {
    dialogs.CurrentDialog()->Object().Find(button)->GetInTree<game::ActionButton>()->Click();
  };
  if (!pass.CurrentMeta() || !pass.IsLevelRequirementHasPassed()) return;
  pass.ShowJoinDialog();
  Run(1);
  Picture("pass");
  dialogs.CloseAllDialogsSilent();
  pass.OnInfoDialogExplained();
  for (int level = 0; level < 4; ++level) pass.OnLevelWon(3);
  pass.ShowInfoDialog(game::RivetPassInfoDialogOpenReason::Normal);
  Film("rivets", 7, 0.5);
  click("Content/List/Rows/RivetPassRewardEntry/Free/Claim");
  Film("rivets", 1.2, 0.4);
  click("Content/Top/Activate");
  Run(1);
  Picture("golden");
  click("Content/Buy");
  while (dialogs.DialogCount() < 2) Frame();
  Run(1);
  Picture("golden");
  click("Content/Buttons");
  Film("golden", 10);
  click("Touch");
  Film("golden", 5);
  dialogs.CloseAllDialogsSilent();
}

// What the player's team has won together, and how it stands among the others.
void Demo::ShowTeamEvents() {
  auto& chest = game::TeamChestEventService::Instance();
  auto& battle = game::TeamBattleEventService::Instance();
  const bool isChest = chest.State() == game::TeamChestState::Playing;
  if (!isChest && !battle.IsSeen()) return;
  const auto win = [&] {
    chest.OnLevelStart();
    battle.OnLevelStart();
    for (int i = 0; i < 9; ++i) isChest ? chest.Collect() : battle.Collect();
    chest.OnLevelWon(3);
    battle.OnLevelWon(3);
  };
  game::SceneManager::Instance().ChangeScene({.Target = game::SceneEnum::MainScene, .OnScopeCreated = {&chest, win}});
  FinishSceneChange();
  Film("team", 3);
  auto& dialogs = game::DialogService::Instance();
  const auto click = [&dialogs](const char* button) {
    dialogs.CurrentDialog()->Object().Find(button)->GetInTree<game::ActionButton>()->Click();
  };
  dialogs.CloseAllDialogs();
  chest.SetTutorialAsShown();
  isChest ? game::TeamChestFlow::Instance().OpenFromTile(true) : game::TeamBattleFlow::Instance().OpenFromTile();
  Run(1);
  Picture("team-join");
  click("Content/Join");
  Film("team-event", 6, 1);
  dialogs.CloseAllDialogsSilent();
  if (!isChest) {
    battle.OnLessonShown();
    game::TeamBattleFlow::Instance().OpenInfo();
    Run(2);
    Picture("team-battle");
    dialogs.CloseAllDialogsSilent();
    win();
    Run(1);
  }
  // The time runs out, and all ranks pay.
  int64_t& end = isChest ? chest.CurrentEvent()->FinishTime : battle.CurrentEvent()->FinishTime;
  end = game::TimeService::Instance().CurrentTimeInSeconds() - 1;
  battle.Refresh();
  isChest ? game::TeamChestFlow::Instance().OpenFromTile(false) : game::TeamBattleFlow::Instance().OpenFromTile();
  Run(3);
  Picture("team-result");
  click(isChest ? "Content/Bottom/Claim" : "Content/Bottom/Continue");
  for (int prize = 0; prize < 4; ++prize) {
    Film("team-prize", 3, 1);
    auto* dialog = dialogs.CurrentDialog();
    if (dialog && dialog->Object().Find("Touch")) click("Touch");
  }
  dialogs.CloseAllDialogsSilent();
}

// The player throws things onto the merge board, and merges what he finds. On his first visit he learns how.
void Demo::ShowMerge() {
  auto& merge = game::MergeEventService::Instance();
  if (!merge.IsPlaying()) return;
  game::MergeFlow::Instance().OpenInfo("event_display");
  Film("merge", 1.2, 0.6);
  const auto* dialog = game::DialogService::Instance().GetOpenedTopDialog<game::MergeInfoDialog>();
  if (!dialog) return;
  const auto drag = [&](Vec3 from, Vec3 to) {
    constexpr int steps = 10;
    const auto touch = [&](TouchPhase phase, Vec3 at) {
      Input::Instance().Feed(1, phase, Camera::Main()->WorldToScreen(at));
      Frame();
    };
    touch(TouchPhase::Began, from);
    for (int i = 1; i <= steps; ++i) touch(TouchPhase::Moved, from + (to - from) * (float(i) / steps));
    Picture("merge");
    touch(TouchPhase::Ended, to);
  };
  for (int turn = 0; turn < 6; ++turn) {
    dialog->GeneratorButton().Get<game::ActionButton>()->Click();
    Film("merge", 3, 0.5);
    const auto pairs = merge.Board().Hints();
    if (pairs.empty()) continue;
    drag(dialog->Board().CellAt(pairs[0].first).Position(), dialog->Board().CellAt(pairs[0].second).Position());
    Film("merge", 1, 0.25);
  }
  game::DialogService::Instance().CloseAllDialogsSilent();
}

// What stands on the market's shelves, for who looks around and for who needs something; a parcel that was packed for
// him; and a purchase, until the last coin has landed.
void Demo::GoShopping() {
  auto& dialogs = game::DialogService::Instance();
  for (const auto trigger : {game::ShopTrigger::Shop, game::ShopTrigger::MagnetBoosterPurchase}) {
    game::ShopService::Find()->TriggerShopDialog(trigger);
    Run(0.3);
    Picture("shop");
    Run(1.2);
    Picture("shop");
    dialogs.CloseAllDialogsSilent();
  }
  auto& offers = game::SingleOfferService::Instance();
  offers.TrySetupStarterOffer();
  Run(1);
  if (game::SingleOffer* offer = offers.TryGetOffer(0)) game::SingleOfferDialog::Open(*offer, game::ShopTrigger::Shop);
  Run(1);
  Picture("offer");
  dialogs.CloseAllDialogsSilent();
  game::OutOfLivesDialog::Open(game::ShownFromType::LifePanel);
  Run(1.5);
  Picture("offer");
  dialogs.CloseAllDialogsSilent();
  if (game::CoinFrenzyService::Instance().IsOpen()) ShowCoinMachine();
  game::ShopService::Find()->TriggerShopDialog(game::ShopTrigger::Shop);
  Run(1.5);
  dialogs.CurrentDialog()
      ->Object()
      .Find("Content/List/Rows/ShopBundle(Pooled)/Buy")
      ->Get<game::ActionButton>()
      ->Click();
  FinishPurchase();
  Film("bought", 6.6);
}
// Where there are two stores, he takes the first.
void Demo::FinishPurchase() {
  Film("purchase", 1.2, 0.6);
  if (auto* sheet = game::DialogService::Instance().GetOpenedTopDialog<game::PurchaseStoreSelectionDialog>())
    sheet->Object().Find("Content/Buy")->Get<game::ActionButton>()->Click();
  Film("purchase", 1.2, 0.6);
  while (!game::DialogService::Instance().GetOpenedTopDialog<game::PurchaseResultDialog>()) Frame();
  Run(1);
  Picture("purchase");
  game::DialogService::Instance().CloseCurrentDialog(true);
}
// Stars fill the coin machine, and then its locks spring open.
void Demo::ShowCoinMachine() {
  auto& machine = game::CoinFrenzyService::Instance();
  machine.SetTutorialAsShown();
  machine.OnLevelWon(3);
  machine.OnLevelWon(3);
  game::ShopService::Find()->TriggerShopDialog(game::ShopTrigger::Shop);
  Run(1.5);
  Picture("machine");
  game::DialogService::Instance().CloseAllDialogsSilent();
  game::OutOfLivesDialog::Open(game::ShownFromType::LifePanel);
  Run(1.5);
  Picture("machine");
  game::DialogService::Instance().CloseAllDialogsSilent();
  const game::ShopPlace place{game::ShopType::OfferDialog, game::ShopTrigger::OfferDisplay};
  game::CoinFrenzyInfoDialog::Open({.Place = place});
  Film("machine", 2.4, 0.4);
  game::BasePurchaseFlowController::Start({machine.TryGetCoinFrenzyPackage(place.Trigger), place.Type, place.Trigger});
  FinishPurchase();
  while (!game::DialogService::Instance().GetOpenedTopDialog<game::CoinFrenzyInfoDialog>()) Frame();
  Film("machine", 2, 0.25);
  game::DialogService::Instance().CloseCurrentDialog(true);
  Run(1);
}

// Says hello and waits for an answer, asks for lives, and helps others.
void Demo::TalkToTeam() {
  auto& chat = *game::SocialPage::Find()->Object().Find("Content/TeamChatView");
  const auto write = [&](const char* text) {
    chat.Find("Bottom/Buttons/Chat")->Get<game::ActionButton>()->Click();
    Keyboard::Instance().Type(text);
    Run(0.3);
    if (text[0] != '!') Picture("writing");
    Keyboard::Instance().Press(Keyboard::EditKey::Enter);
  };
  const auto& rows = *chat.Find("List/Rows")->Get<game::PoolableScrollContent>();
  Run(6);
  Picture("welcome");
  write("Hello, everybody!");
  for (const int known = rows.EntryCount(); rows.EntryCount() <= known + 1;) Frame();  // his own, and an answer
  Film("answer", 0.5, 0.08);
  chat.Find("Bottom/Buttons/Lives/Enabled")->Get<game::ActionButton>()->Click();
  Film("lives", 10, 2);
  const auto findHelp = [&rows]() -> SceneObject* {
    for (auto* request : rows.Object().GetAllInTree<game::TeamLifeRequestEntryView>())
      if (SceneObject* help = request->Object().Find("Content/Buttons/Help"); help->IsActive()) return help;
    return nullptr;
  };
  for (int seconds = 0; seconds < 90 && !findHelp(); ++seconds) Run(1);
  Picture("chat-later");
  if (SceneObject* help = findHelp()) {
    help->Get<game::ActionButton>()->Click();
    Film("help", 1.8, 0.15);
  }
  write("!rude");
  Run(1);
  Picture("rude");
  write("!flood 1000");
  Film("flood", 1);
  write("!drop");
  Run(1);
  Picture("chat-again");
}

// Finds a team, looks at it, joins it, and leaves it for one of his own.
void Demo::VisitTeams() {
  game::MainSceneUI::Instance().ChangePage(game::Pages::SocialPageIndex, true);
  Run(1.5);
  Picture("teams");
  auto& page = *game::SocialPage::Find();
  if (page.CurrentView() != game::SocialPageViewType::SearchTeam) return;
  const auto click = [&page](const char* path) { page.Object().Find(path)->Get<game::ActionButton>()->Click(); };
  game::UserService::Instance().SetNickname("Bobbin", "TeamJoin", {}, {});
  Run(0.5);
  click("Content/TeamSearchView/Bottom/Create");
  Run(1);
  Picture("found-team");
  click("Top/Close");
  Run(0.5);
  page.ShowTeam(11);
  Run(0.5);
  Picture("team");
  click("TeamInfoMainSceneView/Content/Join");
  Run(1);
  TalkToTeam();
  page.ShowTeam(11);
  Run(0.5);
  Picture("my-team");
  click("TeamInfoMainSceneView/Content/Leave");
  Run(1);
  Picture("leave-team");
  game::DialogService::Instance().CloseAllDialogsSilent();
}
// Friends have sent lives, and one of them flies up to the others.
void Demo::OpenInbox() {
  auto& inbox = game::InboxService::Instance();
  game::InboxDialog::Open();
  Run(1);
  Picture("inbox");
  inbox.AddInboxLife(1, game::InboxSourceType::TeamHelp, "Cogsworth", 2000);
  inbox.AddInboxLife(1, game::InboxSourceType::Chest, "", -1);
  inbox.AddInboxLife(2, game::InboxSourceType::TeamHelp, "Marigold", 2004);
  Run(0.5);
  Picture("inbox");
  game::LifeService::Instance().TryUseLife();
  game::DialogService::Instance().CurrentDialog()->Object().GetInTree<game::InboxLifeEntry>()->Get();
  Film("inbox", 1.2, 0.2);
  game::DialogService::Instance().CloseAllDialogsSilent();
}

// What plays by itself asks for taps. The player has a look first.
void Demo::TapThrough(const char* name, const std::function<bool()>& isOver) {
  constexpr double every = 0.3;
  constexpr int untilTap = 18, longest = 600;
  for (int pictures = 1; !isOver() && pictures < longest; ++pictures) {
    Film(name, every, every);
    auto* dialog = game::DialogService::Instance().CurrentDialog();
    if (dialog && pictures % untilTap == 0) dialog->CloseByBackButton();
  }
}
// Whatever they complete is celebrated.
void Demo::OpenCardPacks() {
  if (!game::CollectionService::Instance().IsPlaying()) return;
  for (const auto pack : {game::InventoryType::Pack4, game::InventoryType::PackGold, game::InventoryType::WildCard}) {
    game::ClaimService::Instance().ClaimReward({pack, 1}, [] {}, {.Reason = game::ClaimReason{"Demo"}});
    const auto show = game::ScopeManager::Instance().CreateTask(
        game::ServiceScopeType::MainSceneScope,
        game::PackShow::PlayToTheEnd(game::CardPacks::Instance().TakeOpened("Demo"), Vec3(0)));
    TapThrough("cards", [&show] { return show.IsCompleted(); });
  }
}

void Demo::VisitHome() {
  OpenGame();
  FinishSceneChange();
  auto& inventory = game::InventoryService::Instance();
  inventory.SetCurrentLevel(std::max(_options.Home - 1, 1));
  inventory.SetItemAmount(game::InventoryType::Coin, 1240);
  game::LifeService::Instance().TryUseLife();
  WinKeys();
  inventory.SetCurrentLevel(_options.Home);  // where no keys are played, nothing was won
  game::SceneManager::Instance().OpenMainScene();
  FinishSceneChange();
  // As the end of a level does: without news from the server the home screen shows no new event.
  game::AbAndSegmentRelatedDataMediator::Instance().TrySendAbAndSegmentRelatedDataCommand();
  for (int i = 0; i < 9; ++i) {
    Run(0.5);
    Picture("home");
  }
  if (game::DialogService::Instance().IsAnyActiveDialog()) {  // as that of a new pack of things
    game::DialogService::Instance().CloseCurrentDialog(true);
    Film("go", 1.5);
  }
  for (const int page : {game::Pages::LeaderboardPageIndex, game::Pages::PackJourneyPageIndex}) {
    game::MainSceneUI::Instance().ChangePage(page, true);
    Run(0.2);
    Picture("turn");
    Run(1);
    Picture("page");
  }
  VisitTeams();
  game::MainSceneUI::Instance().ChangePage(game::Pages::HomePageIndex, false);
  OpenInbox();
  ShowAlbum();
  WinLevel();

  GoShopping();
  ShowRewards("reward", "Dialogs/RewardDialog", {{game::InventoryType::Coin, 250}});
  ShowRewards("rewards", "Dialogs/RewardDialog", FiveRewards);
  ShowRewards("chest", "Dialogs/ChestDialog", FiveRewards);
  OpenCardPacks();
  OpenGifts();
  LookAtCrown();
  OpenTiles();
  ShowSpaceTrip();
  ShowSeasonPass();
  ShowMerge();
  ShowTeamEvents();
  ShowSettings();
  ShowProfile();
  game::DialogService::Instance().CloseCurrentDialog(false);
  if (_options.Home >= SuperBallLevel) ShowSuperBall();
}

static void OpenBookend(const char* path) {
  game::DialogService::Instance().OpenDialog<game::CollectionBookendDialog>(path);
}
// Of the season that the server has: a set, a card of it, and what else opens from the page.
void Demo::ShowAlbum() {
  auto& season = game::CollectionService::Instance();
  season.SawStartDialog();
  game::MainSceneUI::Instance().ChangePage(game::Pages::CollectionPageIndex, false);
  Film("album", 2.4, 0.8);
  if (season.IsPlaying()) {
    game::CollectionSetDialog::Open(game::SetId(1));
    Run(1);
    Picture("set");
    auto& dialogs = game::DialogService::Instance();
    const auto& set = *dialogs.GetOpenedTopDialog<game::CollectionSetDialog>();
    set.Object().GetInTree<game::SetCardView>()->Object().Get<game::ActionButton>()->Click();
    Run(1);
    Picture("card");
    dialogs.CloseAllDialogsSilent();
    constexpr std::pair<const char*, void (*)()> others[] = {
        {"duck-chests", [] { game::DuckChestDialog::TryOpen(); }},
        {"badge", game::CollectionPageBadgeDialog::Open},
        {"ask-card", [] { game::CollectionRequestCardDialog::Open({}); }},
        {"send-card", [] { game::CollectionSendCardDialog::Open(401, {}); }},
        {"album-start", [] { OpenBookend(game::CollectionBookendDialog::Start); }},
        {"album-gold", [] { OpenBookend(game::CollectionBookendDialog::SecondStageStart); }},
        {"album-end", [] { OpenBookend(game::CollectionBookendDialog::End); }},
        {"album-lesson", [] {
           game::DialogService::Instance().OpenDialog<game::GenericStepTutorialDialog>(
               "Dialogs/Tutorial/CollectionPageTutorial");
         }}};
    for (const auto& [name, open] : others) {
      open();
      Film(name, 3, 1.5);
      dialogs.CloseAllDialogsSilent();
    }
  }
  game::MainSceneUI::Instance().ChangePage(game::Pages::HomePageIndex, false);
}

void Demo::ShowSettings() {
  constexpr std::pair<const char*, void (*)()> dialogs[] = {{"settings", game::SettingsDialog::Open},
                                                            {"sign-in", game::SignInDialog::Open},
                                                            {"sign-out", game::SignOutConfirmDialog::Open},
                                                            {"delete", game::AccountDeletionInfoDialog::Open},
                                                            {"delete-surely", game::AccountDeletionConfirmDialog::Open},
                                                            {"deletion", game::AccountDeletionInProgressDialog::Open},
                                                            {"privacy", game::CcpaDialog::Open}};
  for (const auto& [name, open] : dialogs) {
    open();
    Run(1);
    Picture(name);
    game::DialogService::Instance().CloseAllDialogsSilent();
  }
}

void Demo::ShowProfile() {
  game::DialogService::Instance().OpenDialog<game::ProfileDialog>("Dialogs/Profile/ProfileDialog", false);
  for (const auto* tab : {"Content/Avatars/Tab", "Content/Frames/Tab", "Content/Badges/Tab"}) {
    game::DialogService::Instance().CurrentDialog()->Object().Find(tab)->Get<game::ActionButton>()->Click();
    Run(0.5);
    Picture("profile");
  }
}
}  // namespace

bool PlayDemo(Engine& engine, const Options& options) {
  return Demo(engine, options).Play();
}
bool PlayRescue(Engine& engine, const Options& options) {
  return Demo(engine, options).PlayRescue();
}
void VisitHome(Engine& engine, const Options& options) {
  Demo(engine, options).VisitHome();
}
bool VisitLevelFiles(Engine& engine, const Options& options) {
  return Demo(engine, options).VisitLevelFiles();
}
bool VisitLevels(Engine& engine, const Options& options) {
  return Demo(engine, options).VisitLevels();
}
