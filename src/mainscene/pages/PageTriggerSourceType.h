#pragma once

namespace game {
// What made the home screen change its page, for analytics. Most changes have no name.
struct PageTriggerSourceType {
  static constexpr int None = -1, NotAssigned = 0, PageButton = 1, Leaderboard = 2, Tutorial = 3, ShopPurchase = 4,
                       Social = 5, Suggested = 100, Search = 101, TeamGoal = 102, Inbox = 103, TeamBattle = 104;
  static const char* GetTriggerSourceName(int type);
};
}  // namespace game
