#pragma once
#include <ItemHunt/joinItemHuntChallengeResponseMessage.pb.h>
#include <gtest/gtest.h>

#include <ctime>

#include "database/dao/events/EventDaos.h"
#include "engine/core/Clock.h"
#include "mainscene/MainSceneTutorialService.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"
#include "player/UserService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/LiveServer.h"

// At home, with the stand-in game server and the races that it has. `without` names a file of its answers that is left
// out.
struct RaceAtHome : testing::Test {
  explicit RaceAtHome(const std::string& without = {}) : Server(without) {
    game::pb::JoinItemHuntChallengeResponseMessage refused;  // otherwise its lesson would wait for the player
    refused.set_status(1);
    Server.Reply(game::pb::JOIN_ITEM_HUNT_CHALLENGE_MSG, refused);
    engine::Clock::Instance().SetUtc(game::TimeUtils::FromUnixTimeInSeconds(std::time(nullptr)));
    game::SceneManager::Instance().OpenMainScene();
    Game.RunUntilSceneIsOpen();
  }
  void Pass(int64_t seconds) {
    engine::Clock::Instance().SetUtc(engine::Clock::Instance().UtcNow() + std::chrono::seconds(seconds));
    Game.Run(0.1);
  }
  void WinLevels(int count) {
    for (int i = 0; i < count; ++i) {
      game::UserService::Instance().OnLevelStart();
      game::MainSceneTutorialService::Instance().SetCanShowTutorial(false);  // no other tile is explained meanwhile
      game::UserService::Instance().OnLevelWon(3, 0);
    }
    Game.Run(0.5);
  }
  // After the prize of a race comes the invitation to the next one. Other events may show themselves before.
  template <class Invitation, class Prize>
  void RunUntilInvited() {
    const auto isInvited = [&] {
      auto* const top = game::DialogService::Instance().CurrentDialog();
      if (top && !Game.TopDialog<Invitation>() && !Game.TopDialog<Prize>()) top->Close(false);
      return Game.TopDialog<Invitation>() != nullptr;
    };
    Game.RunUntil(isInvited, 30);
  }
  static int Coins() { return game::InventoryService::Instance().Coins(); }

  LiveServer Server;
  HeadlessGame Game{{.Level = 45, .Files = Server.Settings()}};
};
