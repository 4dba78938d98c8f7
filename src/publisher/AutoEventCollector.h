#pragma once
#include "engine/device/Device.h"
#include "publisher/TrackEvents.h"

namespace game {
class AppLoadIds;
class HelvixIdentityStore;
class PublisherClient;
struct PublisherSettings;

// Makes the events that need no call from the game: starts, pauses, the device, and the player's ids.
class AutoEventCollector : public RoutineOwner {
 public:
  AutoEventCollector(AppLoadIds& loads, HelvixIdentityStore& identities, const PublisherSettings& settings,
                     const PublisherClient& client);
  // Begins with the events of this start.
  void Start();

  Event<TrackEvent> Collected;
  Event<> NetworkChanged;

 private:
  void Collect(TrackEvent event);
  void CollectLaunch();
  void CollectNetwork();
  void CollectPlayer(std::optional<int64_t> before, std::optional<int64_t> now);
  Routine CollectInstall();
  Routine CollectAdvertisingId();
  Routine WatchNetwork();

  AppLoadIds& _loads;
  HelvixIdentityStore& _identities;
  const PublisherSettings& _settings;
  const PublisherClient& _client;
  std::vector<Subscription> _news;
};
}  // namespace game
