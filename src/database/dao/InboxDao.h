#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
// Where a life came from.
enum class InboxSourceType { None, StarRoad, Chest, GiftBox, DailyBonus, TeamHelp, Marathon, CoinFrenzy };

struct InboxEntity {
  std::optional<int> Id{};
  std::string From{};  // the name of the player or of the source
  InboxSourceType SourceType{};
  int64_t UserId = -1;  // of the player who sent it, or -1
  static const TableOf<InboxEntity> Table;
};

// Lives that the player was given and has not used, one row each, the oldest first.
class InboxDao final : public InUserData<InboxDao, AutoIncrementDao<InboxEntity>> {
 public:
  int GetCount();
  void AddEntity(const std::string& from, InboxSourceType source, int64_t userId);
};
}  // namespace game

template <>
struct engine::EnumNames<game::InboxSourceType> {
  static constexpr std::string_view Names[] = {"",           "StarRoad", "Chest",    "GiftBox",
                                               "DailyBonus", "TeamHelp", "Marathon", "CoinFrenzy"};
};
