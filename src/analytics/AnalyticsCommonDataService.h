#pragma once
#include <optional>
#include <string>

#include "foundation/scopes/Service.h"
#include "system/FocusService.h"

namespace game {
// The ids by which analytics, the game server and partners know this device, and the session that is played.
class AnalyticsCommonDataService final
    : public Service<AnalyticsCommonDataService, ServiceScopeType::GeneralApplicationScope> {
 public:
  // Call this at each start of the game, including restarts within a process. `onInitialized` is called once in a
  // process, when the player's data is open.
  void Initialize(Callback<> onInitialized);
  bool IsInitialized() const { return _isInitialized; }
  Event<> TriggerOnNextInitialization;

  // A new session begins when the player comes back after more than ten minutes.
  const std::string& SessionId() const { return _sessionId; }
  // Empty until they are known. The device's id comes with the first Initialize and never changes.
  const std::optional<std::string>& DeviceId() const { return _deviceId; }
  const std::optional<std::string>& AdvertisingId() const { return _advertisingId; }
  bool UsingAdvertisingIdAsDeviceId() const { return _usesAdvertisingId; }
  Event<> AdvertisingIdUpdated;

 private:
  Routine InitializeData(Callback<> onInitialized);
  void OnFocusChanged(bool focus);

  FocusService::FocusSubscription _focusChanged;
  Subscription _advertisingIdReceived;
  std::string _sessionId;
  std::optional<std::string> _deviceId, _advertisingId;
  bool _usesAdvertisingId = false, _isInitialized = false;
};
}  // namespace game
