#include "mainscene/pages/PageTriggerSourceType.h"

namespace game {
const char* PageTriggerSourceType::GetTriggerSourceName(int type) {
  switch (type) {
    case Leaderboard:
      return "Leaderboard";
    case Tutorial:
      return "Tutorial";
    case ShopPurchase:
      return "ShopPurchase";
    case Social:
      return "Social";
    case Suggested:
      return "Suggested";
    case Search:
      return "Search";
    case TeamGoal:
      return "TeamGoal";
    case Inbox:
      return "Inbox";
    case TeamBattle:
      return "TeamBattle";
    default:
      return "Default";
  }
}
}  // namespace game
