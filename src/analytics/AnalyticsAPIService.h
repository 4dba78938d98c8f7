#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// The game's one way to the maker's analytics library, but for its events (GameAnalytics). Also the place where the
// player's choice whether partners may know of him reaches all who would tell them.
class AnalyticsAPIService final : public Service<AnalyticsAPIService, ServiceScopeType::GeneralApplicationScope> {
 public:
  // At each start of the game, the restarts within a process included.
  void Initialize();
  bool Ready() const { return _isActive; }

  // Events wait between a stop and the next start.
  void StartAnalytics();
  void StopAnalytics();

  // Another player's data is open. 0 is nobody whom the server knows.
  static void OnUserSet(int64_t userId);
  // Whether partners may know of the player: he decides, and so does the game server. A change is stored and told to
  // the server; every start applies what is stored, before anything is told.
  static bool IsThirdPartySharingDisabled();
  void TryUpdateThirdPartySharingState();
  static void ApplyThirdPartySharingState();

  struct DeviceIdWithSource {
    std::string Id;
    bool IsAdvertisingId;
  };
  // Some phones have no id that tells them apart: another one takes its place.
  DeviceIdWithSource GetDeviceIdWithSourceInfo() const;

  void Destroy() override { StopAnalytics(); }

 private:
  void ListenToServer();

  bool _isInitialized = false, _isActive = false;
  std::vector<Subscription> _news;
};
}  // namespace game
