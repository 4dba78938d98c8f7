#pragma once
#include <map>
#include <optional>
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// How many coins a level gives that introduces a pack of things. The amount for a pack stays the same until the game is
// restarted.
class PackLevelAbService final : public Service<PackLevelAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _initialized = false; }
  // Whether there is a test; otherwise LevelDifficultyCoinAbService knows.
  bool Initialized() const { return _initialized; }
  int GetPackLevelCoinAmount();

 private:
  bool _initialized = false;
  std::map<int, int> _amounts;   // by the pack that the player has seen last
  std::optional<int> _received;  // the first that a test has named
};
}  // namespace game
