#pragma once
#include <optional>
#include <string>

#include "database/StoredJson.h"
#include "foundation/scopes/Service.h"

namespace game {
// Another document of rescue levels in place of the server's usual one.
class RescueLevelAbService final : public Service<RescueLevelAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data) {
    const bool isUsual = data.empty() || data == "control" || data == "not-available";
    _data = isUsual ? std::nullopt : std::optional<StoredJson>(data);
  }
  void Reset() override { _data.reset(); }
  const std::optional<StoredJson>& Data() const { return _data; }

 private:
  std::optional<StoredJson> _data;
};
}  // namespace game
