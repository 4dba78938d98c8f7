#pragma once
#include <optional>
#include <string>

#include "abtest/services/AbData.h"
#include "database/StoredJson.h"
#include "foundation/scopes/Service.h"

namespace game {
// Another document of rescue levels in place of the server's usual one.
class RescueLevelAbService final : public Service<RescueLevelAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data) {
    if (IsOneOf(data, {"", "control", "not-available"})) return Reset();
    _data.reset();
    ParseAbData(data);  // a faulty text leaves the usual document in force
    _data.emplace(data);
    Changed();
  }
  void Reset() override {
    _data.reset();
    Changed();
  }
  const std::optional<StoredJson>& Data() const { return _data; }
  Event<> Changed;

 private:
  std::optional<StoredJson> _data;
};
}  // namespace game
