#pragma once
#include "abtest/services/AbData.h"
#include "foundation/scopes/Service.h"

namespace game {
// Whether players who have never paid are offered the beginner's bundle.
class BeginnerBundleOnOffAbService final
    : public Service<BeginnerBundleOnOffAbService, ServiceScopeType::ApplicationScope> {
 public:
  // An empty text switches it on.
  void Initialize(const std::string& data) { _isEnabled = !IsOneOf(data, {"control", "not-available"}); }
  void Reset() override { _isEnabled = false; }
  bool IsBeginnerBundleEnabled() const { return _isEnabled; }

 private:
  bool _isEnabled = false;
};
}  // namespace game
