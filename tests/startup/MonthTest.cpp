// A month with everything that the game has. The player wins levels, rescues somebody now and then, follows lessons,
// tries whatever he is offered, buys, opens cards, visits his team, is without a network for days, and gets new phones.
// Each evening his books are right. `./check --long` plays the whole month, and otherwise its third day only.
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "abtest/AbAndSegmentRelatedDataMediator.h"
#include "database/DatabaseHelperService.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/pages/BottomPanelButton.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/settings/SettingsDialog.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescuePlayer.h"
#include "player/PlayerChange.h"
#include "player/UserService.h"
#include "shop/catalogue/LocalSaleData.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "social/nickname/SetNicknameDialog.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/support/Child.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/Lesson.h"
#include "tests/support/LiveServer.h"
#include "tests/support/LongRuns.h"
#include "tests/support/TeamMember.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"
#include "ui/interactables/InputField.h"

namespace game {
namespace {
class AMonth : public testing::Test {
 protected:
  ~AMonth() override { LiveClock::Set(std::time(nullptr)); }
  void TakePhone(const std::string& name, int level = 0);
  // The player signs in on another phone.
  void ChangePhone(const std::string& name);
  void Live(int day);
  // Moves the clocks of the server and of the phone.
  static void Wait(std::chrono::seconds time);

 private:
  void LookAround();
  void OpenLevel();
  void PlayLevel();
  void AnswerDialog();
  void TapAny(SceneObject& place);
  void CheckBooks();
  static bool IsAtHome() {
    const auto& scenes = SceneManager::Instance();
    return scenes.ActiveSceneEnum() == SceneEnum::MainScene && !scenes.SceneChangeInProgress();
  }

  const FreshFolder _folder;
  LiveServer _server;
  const TeamMember _member{_server};
  std::optional<HeadlessGame> _game;
  Child _chance{1};
  size_t _readEvents = 0;         // of analytics
  std::optional<int64_t> _coins;  // after the last of these events
};

void AMonth::TakePhone(const std::string& name, int level) {
  _game.reset();
  _readEvents = 0;
  _game.emplace(GameStart{.Level = level, .Data = _folder / name, .Files = _server.Settings()});
  _game->IgnoreErrors();  // an answer may come when its event is over
  Wait({});
  SceneManager::Instance().OpenMainScene();
  _game->RunUntilSceneIsOpen();
  AbAndSegmentRelatedDataMediator::Instance().TrySendAbAndSegmentRelatedDataCommand();
  _game->Run(1);
}
void AMonth::ChangePhone(const std::string& name) {
  TakePhone(name);
  DatabaseHelperService::Instance().UpdateUserPropertiesDaoForGoogle(GameServer::FirstPlayer, _server.Known().Token,
                                                                     "pia");
  PlayerChange::SignIn(GameServer::FirstPlayer, SocialAccountType::Google);
  TakePhone(name);
  ASSERT_EQ(UserService::Instance().UserId(), GameServer::FirstPlayer);
}
void AMonth::Wait(std::chrono::seconds time) {
  LiveClock::Set(LiveClock::Now() + time.count());
  Clock::Instance().SetUtc(std::chrono::sys_seconds(std::chrono::seconds(LiveClock::Now())));
}

void AMonth::Live(int day) {
  const bool isOnline = day % 7 > 1;
  DeskDevice::Instance().SetNetwork(isOnline ? Reachability::LocalNetwork : Reachability::None);
  LookAround();
  if (day % 5 == 3)
    BasePurchaseFlowController::Start({LocalSaleData::BundlePackages()[0], ShopType::ShopPage, ShopTrigger::Shop});
  for (int level = 0; level < 4; ++level) {
    OpenLevel();
    ASSERT_FALSE(IsAtHome()) << "he does not get into his level on day " << day;
    PlayLevel();
    ASSERT_TRUE(IsAtHome()) << "he does not come home on day " << day;
  }
  _game->Run(65);  // the server has heard of everything
  if (isOnline) CheckBooks();
}
void AMonth::LookAround() {
  _game->Tap(MainSceneUI::Instance().BottomPanel().GetButton(_chance.Number(5) - 2)->Object());
  for (int second = 0; second < 15 && IsAtHome(); ++second) {
    DialogService::Instance().CurrentDialog() ? AnswerDialog() : TapAny(_game->Root());
    _game->Run(1);
  }
}

void AMonth::OpenLevel() {
  for (int second = 0; IsAtHome() && second < 600; ++second) {
    const auto& home = MainSceneUI::Instance();
    const auto& play = home.HomePage().PlayButton().Object();
    if (HeadlessGame::TopDialog<PrelevelDialog>()) {
      LevelGame::Load({.Goals = {{'a', 3}, {'b', 6}}, .Others = {{'c', 3}}});
      _game->TapInDialog("Content/Play");
    } else if (DialogService::Instance().CurrentDialog()) {
      AnswerDialog();
    } else if (second % 5 == 4 || !play.IsActiveInTree()) {  // a lesson is due, or somebody waits for help
      TapAny(_game->Root());
    } else if (!home.Pages().IsPageActive(Pages::HomePageIndex)) {
      _game->Tap(home.BottomPanel().GetButton(Pages::HomePageIndex)->Object());
    } else {
      _game->Tap(home.HomePage().PlayButton().Object());
    }
    _game->Run(1);
  }
}
void AMonth::PlayLevel() {
  _game->RunUntilSceneIsOpen();
  ScriptedPlayer player;
  RescuePlayer rescuer;
  for (int frame = 0; !IsAtHome() && frame < 60 * 300; ++frame) {
    const auto* const level = GameManager::Find();
    const auto* const rescue = RescueGameManager::Find();
    if (DialogService::Instance().CurrentDialog()) {
      if (frame % 60 == 0) AnswerDialog();
    } else if (level && level->State() == GameState::Playing) {
      player.Step();
    } else if (rescue && rescue->State() == RescueGameState::Playing) {
      rescuer.Step();
    }
    _game->Frame();
  }
}

// What he is offered he takes or leaves.
void AMonth::AnswerDialog() {
  if (auto* const name = HeadlessGame::TopDialog<SetNicknameDialog>()) {  // which stays until it has one
    name->Object().GetInTree<InputField>()->SetText("Pia");
    return _game->Tap(name->Object().GetInTree<ButtonWithLoadingView>()->Object());
  }
  if (_chance.Number(3) && !HeadlessGame::TopDialog<SettingsDialog>())  // he stays who he is
    TapAny(DialogService::Instance().CurrentDialog()->Object());
  else
    _game->PressBack();
}
void AMonth::TapAny(SceneObject& place) {
  if (TryFollowLesson(*_game, _chance)) return;
  auto buttons = place.GetAllInTree<ActionButton>(false);
  std::erase_if(buttons, [](const ActionButton* button) {
    const Vec2 pixel = Camera::Main()->WorldToScreen(button->Object().Position());
    const auto& screen = engine::Screen::Instance();
    return pixel.x < 0 || pixel.y < 0 || pixel.x > float(screen.Width()) || pixel.y > float(screen.Height());
  });
  if (!buttons.empty()) _game->Tap(buttons[size_t(_chance.Number(int(buttons.size())))]->Object());
}
// Each coin that came or went was told, with its reason, and the server knows all that he has.
void AMonth::CheckBooks() {
  const auto events = DeskAnalyticsLibrary::Instance().Events();
  for (; _readEvents < events.size(); ++_readEvents) {
    const auto& event = events[_readEvents];
    if (event.Name != "InventoryChanged") continue;
    const auto data = nlohmann::json::parse(*event.Data);
    const int64_t before = data["previous_inventory"]["coin"];
    EXPECT_EQ(_coins.value_or(before), before) << "before " << *event.Text1;
    _coins = data["inventory"]["coin"];
  }
  const auto withoutTimes = [](pb::InventoryMetaData inventory) {
    inventory.clear_unlimitedlife();
    inventory.clear_unlimitedprelevel1();
    inventory.clear_unlimitedprelevel2();
    return inventory.DebugString();
  };
  EXPECT_EQ(withoutTimes(InventoryService::Instance().GetInventoryMetaData()),
            withoutTimes(_server.Known().State.inventory()));
}

TEST_F(AMonth, LeavesHisBooksRight) {
  TakePhone("one", 60);
  for (int day = InLongRuns(1, 3); day <= InLongRuns(30, 3) && !HasFatalFailure(); ++day) {
    Live(day);
    Wait(std::chrono::hours(23));
    if (day % 10 == 0) ChangePhone("from day " + std::to_string(day));
  }
}
}  // namespace
}  // namespace game
