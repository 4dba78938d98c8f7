#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// The game's one way to the maker's analytics library, but for its events (GameAnalytics). Also the place where the
// player's choice whether partners may know of him reaches all who would tell them.
class AnalyticsAPIService final : public Service<AnalyticsAPIService, ServiceScopeType::GeneralApplicationScope> {
 public:
  // Once for each start of the process; later calls do nothing.
  void Initialize();
  bool Initialized() const { return _isInitialized; }
  bool Ready() const { return _isActive; }

  // Events wait between a stop and the next start.
  void StartAnalytics();
  void StopAnalytics();

  // 0: nobody whom the server knows.
  void SetApplicationUserId(int64_t userId);
  // What the library knows is forgotten with the player's progress.
  void ClearData();

  struct DeviceIdWithSource {
    std::string Id;
    bool IsAdvertisingId;
  };
  // Some phones have no id that tells them apart: another one takes its place.
  DeviceIdWithSource GetDeviceIdWithSourceInfo() const;

  void Destroy() override { StopAnalytics(); }

 private:
  bool _isInitialized = false, _isActive = false;
};
}  // namespace game
