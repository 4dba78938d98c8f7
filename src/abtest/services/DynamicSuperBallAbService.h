#pragma once
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// How the super ball changes with the player's rating and wins. DynamicSuperBallService keeps the values.
class DynamicSuperBallAbService final : public Service<DynamicSuperBallAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data, const std::string& variantId);
  void Reset() override;
};
}  // namespace game
