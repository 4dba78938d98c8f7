#include "publisher/HelvixPublishing.h"

#include <map>

#include "engine/Engine.h"
#include "foundation/app/Settings.h"
#include "publisher/AppLoadIds.h"
#include "publisher/AutoEventCollector.h"
#include "publisher/HelvixIdentityCalls.h"
#include "publisher/LogServiceClient.h"
#include "publisher/PublisherDevice.h"
#include "publisher/RemoteConfigProvider.h"
#include "publisher/TrackFlusher.h"

namespace game {
namespace {
struct PublisherAddress : Record {
  std::string Address, GameId, Flavour;
  FIELDS(Record, Address, GameId, Flavour)
};

// Ads that fail because there is no connection say nothing about the networks.
bool IsIgnoredOffline(const TrackEvent& event) {
  if (!event.Name.starts_with("count.pub_sdk_ad_action") || Device::Instance().Network() != Reachability::None)
    return false;
  const std::string action = ServerJson::Parse(event.Data)["kingdom"].Text();
  return action == "failedLoadAd" || action == "failedAd";
}
}  // namespace

// Each member may use those above it.
struct HelvixPublishing::Parts {
  explicit Parts(const PublisherAddress& place)
      : Client({place.Address, place.GameId, place.Flavour}, Settings, Identities, Loads) {}

  void Apply(const PublisherSettings& settings) {
    Settings = settings;
    Store.SetMostBytes(settings.MaxDiskUsage);
    if (settings.EnableSdk == false) Store.Clear();
  }

  PublisherSettings Settings;
  bool IsDebugMode = false;
  std::map<std::string, std::string> Metadata;
  AppLoadIds Loads;
  HelvixIdentityStore Identities;
  PublisherClient Client;
  HelvixIdentityCalls Calls{Identities, Client};
  EventStore Store{Engine::Instance().Options().Data};
  RemoteConfigProvider RemoteConfig{Client, Identities};
  TrackFlusher Flusher{Store, Client, Settings, Identities, Calls, Loads};
  AutoEventCollector Collector{Loads, Identities, Settings, Client};
  LogServiceClient Logs{Client, Settings, Identities};
  Subscription Collected, NetworkChanged;
};

HelvixPublishing::HelvixPublishing() {
  const auto place = Settings::Section<PublisherAddress>("Publisher");
  if (!place.Address.empty()) _parts = std::make_unique<Parts>(place);
}
HelvixPublishing::~HelvixPublishing() = default;
void HelvixPublishing::Destroy() {
  if (_isStarted) _parts->Loads.End();
}

HelvixIdentityCalls* HelvixPublishing::Identities() {
  return _parts ? &_parts->Calls : nullptr;
}

void HelvixPublishing::Start(bool isDebugMode, PublisherLogLevel logLevel) {
  if (!_parts || std::exchange(_isStarted, true)) return;
  Parts& parts = *_parts;
  parts.IsDebugMode = isDebugMode;
  PublisherLog::Instance().SetLevel(logLevel, isDebugMode);
  PublisherDevice::FirstLaunchTs();
  if (const auto cached = RemoteConfigProvider::GetCachedConfig()) parts.Apply(*cached);
  parts.Collected =
      parts.Collector.Collected.Subscribe({this, [this](TrackEvent event) { LogEvent(std::move(event)); }});
  parts.NetworkChanged = parts.Collector.NetworkChanged.Subscribe({this, [&parts] { parts.Flusher.FlushNow(); }});
  parts.Collector.Start();
  parts.Flusher.Start(isDebugMode);
  auto& routines = Routines::Instance();
  routines.Start(FollowRemoteConfig());
  routines.Start(KeepTokenValid());
}

Routine HelvixPublishing::FollowRemoteConfig() {
  const StepwiseResult<PublisherSettings> config;
  co_await _parts->RemoteConfig.GetRemoteConfig(config);
  _parts->Apply(config.Result());
  _parts->Logs.Start();
}

// A token that ends soon is renewed at the start, and any other when it has ended.
Routine HelvixPublishing::KeepTokenValid() {
  for (int64_t margin = _parts->Settings.MinDurationNotToRefreshToken;; margin = 0) {
    const auto& account = _parts->Identities.SdkManagedIdentity();
    if (account && (account->IsTokenExpired() || account->ExpiresWithin(margin))) _parts->Calls.RenewToken();
    constexpr double pause = 60;
    co_await RealSeconds(pause);
  }
}

// While the player changes, an event gets no PlayerId, and so belongs to the player who is known when it is sent.
void HelvixPublishing::LogEvent(TrackEvent event) {
  if (!_parts || _parts->Settings.EnableSdk == false) return;
  if (!_parts->IsDebugMode && IsIgnoredOffline(event)) return;
  if (!event.AppLoadId) event.AppLoadId = _parts->Loads.CurrentId();
  if (!_parts->Calls.IsChanging()) event.PlayerId = _parts->Identities.PlayerId();
  Payload metadata;
  for (const auto& [key, value] : _parts->Metadata) metadata.Add(key, value);
  event.Metadata = metadata.Text();
  _parts->Store.Add(std::move(event));
}
void HelvixPublishing::SetMetadata(const std::string& key, const std::optional<std::string>& value) {
  if (!_parts) return;
  _parts->Metadata.erase(key);
  if (value) _parts->Metadata[key] = *value;
}
void HelvixPublishing::ForgetEvents() {
  if (_parts) _parts->Store.Clear();
}
}  // namespace game
