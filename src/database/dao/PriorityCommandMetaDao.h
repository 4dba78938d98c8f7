#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
enum class PriorityCommandType;

struct PriorityCommandMetaEntity {
  std::optional<int> Id{};  // also the command's UniqueId
  PriorityCommandType Type{};
  std::string Data{};  // the command's own JSON
  bool IsOvertaken{};  // its claims are never told: PriorityCommandService::OnFullSyncEnded
  static const TableOf<PriorityCommandMetaEntity> Table;
};

// Commands that must reach the server before all others, also after a restart.
class PriorityCommandMetaDao final
    : public InUserData<PriorityCommandMetaDao, AutoIncrementDao<PriorityCommandMetaEntity>> {};
}  // namespace game
