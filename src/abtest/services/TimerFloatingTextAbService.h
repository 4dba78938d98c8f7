#pragma once
#include "abtest/services/AbData.h"
#include "foundation/scopes/Service.h"

namespace game {
// Whether added time is also written beside the timer.
class TimerFloatingTextAbService final
    : public Service<TimerFloatingTextAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data) { _isActive = !IsOneOf(data, {"", "control", "not-available", "0"}); }
  void Reset() override { _isActive = false; }
  bool IsTimerFloatingTextActive() const { return _isActive; }

 private:
  bool _isActive = false;
};
}  // namespace game
