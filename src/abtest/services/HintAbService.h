#pragma once
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"

namespace game {
// How soon and how long hints are shown, in seconds.
struct HintAbData {
  std::vector<float> HintCooldowns{5, 6, 7};  // before the first, the second ... hint of a level; the last one stays
  float HintDuration = 0.85f;
  std::vector<float> CycleCooldowns{4};  // between the repeats of a hint; 0 as the first value means no repeats
  bool IsSmartHint = true;               // looks at the tray, and recommends to undo
};

class HintAbService final : public Service<HintAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _data = {}; }
  const game::HintAbData& HintAbData() const { return _data; }

 private:
  game::HintAbData _data;
};
}  // namespace game
