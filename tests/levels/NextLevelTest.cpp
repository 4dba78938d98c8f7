#include "levels/NextLevel.h"

#include <gtest/gtest.h>

#include "levels/dialogs/BoosterUnlockedDialog.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/MainSceneTutorialService.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
// A mode whose level comes when the test says so.
bool isPending = false, isReady = false;
const Listed<NextLevel> Mode{{LevelKind::Rescue, [] { return isPending; }, [] { return isReady; }}};

TEST(NextLevel, OfAnotherKindComesBeforeWhatTheMatchLevelBrings) {
  for (const auto& [pending, ready] : {std::pair{false, false}, {true, false}, {false, true}}) {
    HeadlessGame game({.Level = LevelDependencies::UndoBoosterUnlock});
    isPending = pending;
    isReady = ready;
    MainSceneTutorialService::Instance().TryRegisterLevelWonTutorials(LevelDependencies::UndoBoosterUnlock);
    game.Run(3);
    EXPECT_EQ(bool(HeadlessGame::TopDialog<BoosterUnlockedDialog>()), !pending && !ready)
        << "pending " << pending << ", ready " << ready;
    isPending = isReady = false;
  }
}
}  // namespace
}  // namespace game
