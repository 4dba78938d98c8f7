#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// Hears from the server what bars the player's way or leads him back to the home screen: bans, updates, new terms,
// another state of his data.
class GateService final : public Service<GateService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();

 private:
  std::vector<Subscription> _news;
};
}  // namespace game
