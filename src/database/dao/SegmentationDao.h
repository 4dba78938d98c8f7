#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
// A group of players into which the server has put this one.
struct SegmentationEntity {
  int Id = 0;
  std::string SegmentationName{};
  static const TableOf<SegmentationEntity> Table;
};

class SegmentationDao final : public InUserData<SegmentationDao, DefaultDao<SegmentationEntity>> {
 public:
  Rows GetAllSegmentationEntitiesExceptGivenIds(const std::vector<int>& ids);
  bool DoesSegmentationExist(const std::string& name);
};
}  // namespace game
