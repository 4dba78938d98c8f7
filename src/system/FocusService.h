#pragma once
#include "foundation/containers/OrderedEvent.h"
#include "foundation/scopes/Service.h"

namespace game {
// The order in which services hear that the game goes to sleep or wakes. Lower numbers come first.
namespace FocusChangedOrder {
constexpr int DatabaseServiceFocusIn = 1, UseRegisterOrder = 10, DatabaseServiceFocusOut = 999;
}

// Tells that the game goes to the background and comes back, in a fixed order.
class FocusService final : public ComponentService<FocusService, ServiceScopeType::ApplicationScope> {
 public:
  // Holds the subscriptions to going to sleep and to waking, so that both end together.
  struct FocusSubscription {
    Subscription In, Out;
  };
  // True when the game comes back, false when it goes.
  [[nodiscard]] FocusSubscription Subscribe(const Callback<bool>& action,
                                            int focusInOrder = FocusChangedOrder::UseRegisterOrder,
                                            int focusOutOrder = FocusChangedOrder::UseRegisterOrder);

  void Registered() override;
  // Grows by one each time the game goes to sleep or wakes.
  int FocusCounter() const { return _focusCounter; }
  double LastFocusOutTime() const { return _lastFocusOutTime; }
  double TotalFocusedOutTime() const { return _totalFocusedOutTime; }

 private:
  void OnPaused(bool sleeps);

  OrderedEvent<bool> _onFocusIn, _onFocusOut;
  int _focusCounter = 0;
  double _lastFocusOutTime = 0, _totalFocusedOutTime = 0;  // real time, in seconds
  bool _didFocusOut = false;
  Subscription _paused;
};
}  // namespace game
