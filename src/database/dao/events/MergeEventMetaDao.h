#pragma once
#include "database/MetaDao.h"

namespace game {
// A cell of the board as "4,-2". Any other text is the first cell.
template <>
struct ColumnForm<glm::ivec2> {
  static constexpr const char* Type = "TEXT NOT NULL";
  static SqlValue ToSql(glm::ivec2 cell);
  static glm::ivec2 FromSql(SqlValue value);
};

struct MergeEventMetaEntity {
  int Id = 0;  // of the event
  int SyncId = 0;
  int EnergyCount = 0;
  bool IsWaitingForTutorial = false;
  bool IsWaitingForGameplayTutorial = false;
  bool IsWaitingForRewardTutorial = false;
  bool IsCompleted = false;
  std::string BoardData{};  // JSON
  int LastSeenEnergyCount = 0;
  std::string LastSeenTreeIndices{};  // "tree,item|tree,item"
  bool HasSeenJoinDialog = false;
  glm::ivec2 LastSelectedItemPosition{};
  std::string EnergyClaimCounts{};         // "source,energy|source,energy", where source 1 is the sum
  int LastShownInfoDialogTotalEnergy = 0;  // the sum when the dialog was last shown
  static const TableOf<MergeEventMetaEntity> Table;
};

class MergeEventMetaDao final : public InUserData<MergeEventMetaDao, MetaDao<MergeEventMetaEntity>> {};
}  // namespace game
