#pragma once
#include "engine/core/Clock.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/TimeUtils.h"
#include "shop/frenzy/CoinFrenzyService.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"
#include "tools/live/GameServer.h"

// A game server that has a coin machine, and nothing else that opens by itself.
struct CoinMachineServer : GameServer {
  CoinMachineServer() {
    const auto answers = std::filesystem::path(CONTENT_SOURCES).parent_path() / "tools/live/answers";
    const FreshFolder folder;
    for (const char* name : {"abtest.json", "shop.json"}) std::filesystem::copy(answers / name, folder / name);
    ReadAnswers(folder);
  }
};

// Runs until the player has the machine. The server assigns it by an A/B test, which takes effect after the game has
// started.
inline void MeetCoinMachine(HeadlessGame& game) {
  engine::Clock::Instance().SetUtc(game::TimeUtils::FromUnixTimeInSeconds(std::time(nullptr)));  // as the server
  game.Run(3);
  game::Scenes::Instance().OpenMainScene();
  auto& machine = game::CoinFrenzyService::Instance();
  game.RunUntil([&] { return machine.GetState() == game::CoinFrenzyOfferState::WaitingForTutorial; });
  machine.SetTutorialAsShown();
}
