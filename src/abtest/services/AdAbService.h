#pragma once
#include <optional>
#include <string>

#include "foundation/data/ServerJson.h"
#include "foundation/scopes/Service.h"

namespace game {
// How often ads come, if a test sets it in place of the server's configuration.
class AdAbService final : public Service<AdAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override;

  // Takes the place of "adData" in the configuration.
  const std::optional<ServerJson>& AdData() const { return _adData; }
  Event<> Changed;

 private:
  std::optional<ServerJson> _adData;
};
}  // namespace game
