#pragma once
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"

namespace game {
// In which order the lightning booster tries its ways to find a match, by their numbers.
class LightningTargetLogicAbService final
    : public Service<LightningTargetLogicAbService, ServiceScopeType::ApplicationScope> {
 public:
  // "3,1"
  void Initialize(const std::string& data);
  void Reset() override { _indexes = Default(); }
  const std::vector<int>& GetAvailableMatchFindFunctionIndexes() const { return _indexes; }

 private:
  static std::vector<int> Default() { return {1, 2, 3, 4}; }
  std::vector<int> _indexes = Default();
};
}  // namespace game
