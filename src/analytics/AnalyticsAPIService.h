#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// Starts and stops the maker's analytics library; events go through GameAnalytics. Also passes on the player's choice
// whether partners may know of him, to every library that would tell them.
class AnalyticsAPIService final : public Service<AnalyticsAPIService, ServiceScopeType::GeneralApplicationScope> {
 public:
  // Call this at each start of the game, including restarts within a process.
  void Initialize();
  bool Ready() const { return _isActive; }

  // Events wait between a stop and the next start.
  void StartAnalytics();
  void StopAnalytics();

  // Call this when another player's data is open. 0 is a player whom the server does not know.
  static void OnUserSet(int64_t userId);
  // Both the player and the game server can forbid that partners know of the player. A change is stored and told to the
  // server. Every start applies the stored state before anything is told.
  static bool IsThirdPartySharingDisabled();
  void TryUpdateThirdPartySharingState();
  static void ApplyThirdPartySharingState();

  struct DeviceIdWithSource {
    std::string Id;
    bool IsAdvertisingId;
  };
  // Some phones have no id that tells them apart. They get another one in its place.
  DeviceIdWithSource GetDeviceIdWithSourceInfo() const;

  void Destroy() override { StopAnalytics(); }

 private:
  void ListenToServer();

  bool _isInitialized = false, _isActive = false;
  std::vector<Subscription> _news;
};
}  // namespace game
