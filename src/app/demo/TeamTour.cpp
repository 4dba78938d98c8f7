#include "app/demo/HomeTour.h"

#include <map>

#include "engine/device/Keyboard.h"
#include "events/teambattle/TeamBattleEventService.h"
#include "events/teambattle/TeamBattleFlow.h"
#include "events/teamchest/TeamChestEventService.h"
#include "events/teamchest/TeamChestFlow.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "player/UserService.h"
#include "social/chat/lives/LifeRequestRow.h"
#include "social/teams/SocialPage.h"
#include "startup/scenes/SceneManager.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/PoolableScrollContent.h"

using namespace engine;

// Finds a team, looks at it, joins it, and leaves it for one of his own.
void HomeTour::VisitTeams() {
  game::MainSceneUI::Instance().ChangePage(game::Pages::SocialPageIndex, true);
  Run(1.5);
  Picture("team-search");
  auto& page = *game::SocialPage::Find();
  if (page.CurrentView() != game::SocialPageViewType::SearchTeam) return;
  const auto click = [&page](const char* path) { page.Object().Find(path)->Get<game::ActionButton>()->Click(); };
  game::UserService::Instance().SetNickname("Bobbin", "TeamJoin", {}, {});
  Run(0.5);
  click("Content/TeamSearchView/Bottom/Create");
  Run(1);
  Picture("team-found");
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
  Picture("team-mine");
  click("TeamInfoMainSceneView/Content/Leave");
  Run(1);
  Picture("team-leave");
  game::DialogService::Instance().CloseAllDialogsSilent();
}

// Says hello and waits for an answer, asks for lives, and helps others.
void HomeTour::TalkToTeam() {
  auto& chat = *game::SocialPage::Find()->Object().Find("Content/TeamChatView");
  const auto write = [&](const char* text) {
    chat.Find("Bottom/Buttons/Chat")->Get<game::ActionButton>()->Click();
    Keyboard::Instance().Type(text);
    Run(0.3);
    if (text[0] != '!') Picture("chat-writing");
    Keyboard::Instance().Press(Keyboard::EditKey::Enter);
  };
  const auto& rows = *chat.Find("List/Rows")->Get<game::PoolableScrollContent>();
  Run(6);
  Picture("chat-welcome");
  write("Hello, everybody!");
  for (const int known = rows.EntryCount(); rows.EntryCount() <= known + 1;) Frame();  // his own, and an answer
  Film("chat-answer", 0.5, 0.08);
  chat.Find("Bottom/Buttons/Lives/Enabled")->Get<game::ActionButton>()->Click();
  Film("chat-lives", 10, 2);
  const auto findHelp = [&rows]() -> SceneObject* {
    for (auto* request : rows.Object().GetAllInTree<game::TeamLifeRequestEntryView>())
      if (SceneObject* help = request->Object().Find("Content/Buttons/Help"); help->IsActive()) return help;
    return nullptr;
  };
  for (int seconds = 0; seconds < 90 && !findHelp(); ++seconds) Run(1);
  Picture("chat-later");
  if (SceneObject* help = findHelp()) {
    help->Get<game::ActionButton>()->Click();
    Film("chat-help", 1.8, 0.15);
  }
  write("!rude");
  Run(1);
  Picture("chat-rude");
  write("!flood 1000");
  Film("chat-flood", 1);
  write("!drop");
  Run(1);
  Picture("chat-again");
}

// What the player's team has won together, and how it stands among the others.
void HomeTour::ShowTeamEvents() {
  auto& chest = game::TeamChestEventService::Instance();
  auto& battle = game::TeamBattleEventService::Instance();
  const bool isChest = chest.State() == game::TeamChestState::Playing;
  if (!isChest && !battle.IsSeen()) return;
  const std::string name = isChest ? "chest" : "battle";
  const auto win = [&] {
    chest.OnLevelStart();
    battle.OnLevelStart();
    for (int i = 0; i < 9; ++i) isChest ? chest.Collect() : battle.Collect();
    chest.OnLevelWon(3);
    battle.OnLevelWon(3);
  };
  game::SceneManager::Instance().ChangeScene({.Target = game::SceneEnum::MainScene, .OnScopeCreated = {&chest, win}});
  FinishSceneChange();
  Film(name, 3);
  auto& dialogs = game::DialogService::Instance();
  const auto click = [&dialogs](const char* button) {
    dialogs.CurrentDialog()->Object().Find(button)->GetInTree<game::ActionButton>()->Click();
  };
  dialogs.CloseAllDialogs();
  chest.SetTutorialAsShown();
  isChest ? game::TeamChestFlow::Instance().OpenFromTile(true) : game::TeamBattleFlow::Instance().OpenFromTile();
  Run(1);
  Picture(name + "-join");
  click("Content/Join");
  Film(name + "-joined", 6, 1);
  dialogs.CloseAllDialogsSilent();
  if (!isChest) {
    battle.OnLessonShown();
    game::TeamBattleFlow::Instance().OpenInfo();
    Run(2);
    Picture(name);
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
  Picture(name + "-result");
  click(isChest ? "Content/Bottom/Claim" : "Content/Bottom/Continue");
  for (int prize = 0; prize < 4; ++prize) {
    Film(name + "-prize", 3, 1);
    auto* dialog = dialogs.CurrentDialog();
    if (dialog && dialog->Object().Find("Touch")) click("Touch");
  }
  dialogs.CloseAllDialogsSilent();
}
