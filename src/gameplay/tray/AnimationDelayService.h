#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// Items that slide sideways in the tray start one after another.
class AnimationDelayService final : public Service<AnimationDelayService, ServiceScopeType::GameplayScope> {
 public:
  // Seconds; longer with each call.
  float GetDelayAmount() { return float(_delayCounter++) * 0.045f; }
  void ResetDelayCounter() { _delayCounter = 0; }

 private:
  int _delayCounter = 0;
};
}  // namespace game
