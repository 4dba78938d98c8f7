#include "mainscene/leaderboard/LeaderboardPage.h"

#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(LeaderboardPage);
}  // namespace game
