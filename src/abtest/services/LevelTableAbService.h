#pragma once
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// Which level files the levels beyond the shipped ones play; empty for the game's own table.
class LevelTableAbService final : public Service<LevelTableAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _table.clear(); }
  const std::string& GetLevelTableData() const { return _table; }

 private:
  std::string _table;
};
}  // namespace game
