#include "abtest/services/LevelTableAbService.h"

#include "abtest/services/AbData.h"
#include "levels/data/LevelDataService.h"

namespace game {
void LevelTableAbService::Initialize(const std::string& data) {
  if (data.empty()) return;
  Reset();
  if (IsOneOf(data, {"control", "not-available"})) return;
  _table = data;
  // A LevelDataService that is created later asks for the table itself.
  if (auto* levels = LevelDataService::Find()) levels->LoadLevelTable(_table);
}
}  // namespace game
