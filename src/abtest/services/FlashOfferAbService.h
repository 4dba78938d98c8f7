#pragma once
#include <optional>

#include "abtest/services/AbData.h"
#include "foundation/scopes/Service.h"

namespace game {
// Changes how flash offers are set up, or switches them off.
class FlashOfferAbService final : public Service<FlashOfferAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data) {
    _data.reset();
    const bool wasDisabled = std::exchange(_isDisabled, false);
    if (IsOneOf(data, {"", "not-available", "off"}))
      _isDisabled = true;
    else if (!IsOneOf(data, {"control"})) {
      _data = ParseAbData(data).ToJson();
      _isDisabled = wasDisabled;  // offers that were off stay off until the game is restarted
    }
  }
  void Reset() override {
    _data.reset();
    _isDisabled = false;
  }
  bool IsDisabledByAb() const { return _isDisabled; }
  // The document that takes the place of the server's.
  const std::optional<std::string>& FeatureData() const { return _data; }

 private:
  std::optional<std::string> _data;
  bool _isDisabled = false;
};
}  // namespace game
