/*
 * Binds the state of a merge event to merge_meta and defines how a cell of the board is stored.
 * The selected cell fills a single text column, so ToSql and FromSql must agree on its form.
 */
#include "database/dao/events/MergeEventMetaDao.h"

#include "foundation/texts/TextForm.h"

namespace game {
using E = MergeEventMetaEntity;
const TableOf<E> E::Table{"merge_meta",
                          {{"id", &E::Id, GivenKey},
                           {"sync_id", &E::SyncId},
                           {"energy_count", &E::EnergyCount},
                           {"is_waiting_for_tutorial", &E::IsWaitingForTutorial},
                           {"is_waiting_for_gameplay_tutorial", &E::IsWaitingForGameplayTutorial},
                           {"is_waiting_for_reward_tutorial", &E::IsWaitingForRewardTutorial},
                           {"is_completed", &E::IsCompleted},
                           {"board_data", &E::BoardData},
                           {"last_seen_energy_count", &E::LastSeenEnergyCount},
                           {"last_seen_tree_indices", &E::LastSeenTreeIndices},
                           {"has_seen_join_dialog", &E::HasSeenJoinDialog},
                           {"last_selected_item_position", &E::LastSelectedItemPosition},
                           {"energy_claim_counts", &E::EnergyClaimCounts},
                           {"last_shown_info_dialog_total_energy", &E::LastShownInfoDialogTotalEnergy}}};

SqlValue ColumnForm<glm::ivec2>::ToSql(glm::ivec2 cell) {
  return fmt::format("{},{}", cell.x, cell.y);
}
glm::ivec2 ColumnForm<glm::ivec2>::FromSql(SqlValue value) {
  const std::string text = SqlText(value);
  // Without a comma find returns npos, which min turns into the length of the text. The same bound
  // below keeps substr from throwing on a start past the end.
  const size_t comma = std::min(text.find(','), text.size());
  // In "4,-2" the comma is at 1, so x comes from "4" and y from "-2". In "4" both bounds are 1, y
  // gets no text, and the result is the cell (0, 0) rather than half a cell.
  const auto x = ParseInt(text.substr(0, comma)), y = ParseInt(text.substr(std::min(comma + 1, text.size())));
  return x && y ? glm::ivec2(*x, *y) : glm::ivec2();
}
}  // namespace game
