#pragma once
#include <string_view>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// What the leaderboard page can show, in the order of its views. The names are sent to analytics.
enum class LeaderboardPageViewType {
  None = -1,
  Loading,
  NoConnection,
  UsersGlobalLeaderboard,
  UsersLocalLeaderboard,
  UsersMastersLeaderboard,
  TeamsGlobalLeaderboard,
  TeamsLocalLeaderboard,
  TeamsMastersLeaderboard,
  LeaderboardReset
};
}  // namespace game

template <>
struct engine::EnumNames<game::LeaderboardPageViewType> {
  static constexpr std::string_view Names[] = {"Loading",
                                               "NoConnection",
                                               "UsersGlobalLeaderboard",
                                               "UsersLocalLeaderboard",
                                               "UsersMastersLeaderboard",
                                               "TeamsGlobalLeaderboard",
                                               "TeamsLocalLeaderboard",
                                               "TeamsMastersLeaderboard",
                                               "LeaderboardReset"};
};
