/*
 * Maps the segmentation table to its entities and answers which of the player's groups lie outside
 * a list of ids, and whether a group of a given name is stored.
 */
#include "database/dao/SegmentationDao.h"

#include <algorithm>

namespace game {
using E = SegmentationEntity;
const TableOf<E> E::Table{"segmentation", {{"id", &E::Id, GivenKey}, {"segment_name", &E::SegmentationName}}};

SegmentationDao::Rows SegmentationDao::GetAllSegmentationEntitiesExceptGivenIds(const std::vector<int>& ids) {
  Rows rows = GetAllEntries();
  // An empty list of ids removes nothing, so every stored group is returned.
  std::erase_if(rows, [&](const Row& row) { return std::ranges::find(ids, row->Id) != ids.end(); });
  return rows;
}
bool SegmentationDao::DoesSegmentationExist(const std::string& name) {
  return SelectFirst("WHERE segment_name=? LIMIT 1", {name}) != nullptr;
}
}  // namespace game
