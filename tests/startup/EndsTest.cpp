// A game ends whenever the player or the phone likes. What was there before is there again.
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>

#include "player/InventoryService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LongRuns.h"

using namespace game;

namespace {
struct EndsTest : testing::Test {
  EndsTest() { HeadlessGame game({.Level = 5, .Data = Data}); }

  // Between home and a level, one coin after another. `kept` is what the player has for sure.
  void Play(std::atomic<int>& kept, int frames) {
    HeadlessGame game({.Data = Data});
    auto& inventory = InventoryService::Instance();
    for (int frame = 0; frame < frames; ++frame) {
      auto& scenes = SceneManager::Instance();
      if (!scenes.SceneChangeInProgress())
        scenes.ActiveSceneEnum() == SceneEnum::MainScene ? scenes.OpenGameplayScene() : scenes.OpenMainScene();
      inventory.AddItemAmount(InventoryType::Coin, 1);
      kept = inventory.Coins();
      game.Frame();
    }
  }
  void ExpectAll(int kept) {
    HeadlessGame game({.Data = Data});
    EXPECT_GE(InventoryService::Instance().Coins(), kept);
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 5);
    EXPECT_EQ(SceneManager::Instance().ActiveSceneEnum(), SceneEnum::MainScene);
  }

  const FreshFolder Data;
};

TEST_F(EndsTest, WhoClosesTheGameKeepsAll) {
  std::atomic<int> kept = 0;
  for (int frames = 1; frames < InLongRuns(300, 200); frames += InLongRuns(1, 37)) Play(kept, frames);
  ExpectAll(kept);
}

TEST_F(EndsTest, AndSoDoesWhoHasItKilled) {
  void* shared = mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  auto& kept = *new (shared) std::atomic<int>;
  std::minstd_rand random(SeedOf(1));
  for (int kill = 0; kill < InLongRuns(100, 4); ++kill) {
    const pid_t game = fork();
    if (game == 0) {
      Play(kept, 1 << 30);
      _exit(1);
    }
    usleep(random() % 3'000'000);
    ::kill(game, SIGKILL);
    int status = 0;
    waitpid(game, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status));
    ExpectAll(kept);
  }
  munmap(shared, sizeof(int));
}
}  // namespace
