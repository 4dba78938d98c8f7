#pragma once
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// With how many coins a player begins, and whether his first offers to go on in a lost level are free.
class CoinFreeEgoEarlyAbService final : public Service<CoinFreeEgoEarlyAbService, ServiceScopeType::ApplicationScope> {
 public:
  // "500,off". Coins are set only before the first try at the first level.
  void Initialize(const std::string& data);
  void Reset() override { _doesFreeEgoEnabled = true; }
  bool DoesFreeEgoEnabled() const { return _doesFreeEgoEnabled; }

 private:
  bool _doesFreeEgoEnabled = true;
};
}  // namespace game
