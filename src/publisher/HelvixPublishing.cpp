#include "publisher/HelvixPublishing.h"

#include <map>

#include "engine/Engine.h"
#include "foundation/app/Settings.h"
#include "foundation/texts/TextParts.h"
#include "publisher/AppInfo.h"
#include "publisher/AppLoadIds.h"
#include "publisher/AutoEventCollector.h"
#include "publisher/HelvixIdentityCalls.h"
#include "publisher/LogServiceClient.h"
#include "publisher/RemoteConfigProvider.h"
#include "publisher/TrackFlusher.h"

namespace game {
namespace {
struct PublisherAddress : Record {
  std::string Address, StagingAddress, DevelopmentAddress, GameId, Flavour;
  FIELDS(Record, Address, StagingAddress, DevelopmentAddress, GameId, Flavour)
};

// Ads that fail because there is no connection say nothing about the networks.
bool IsIgnoredOffline(const TrackEvent& event) {
  if (!event.Name.starts_with("count.pub_sdk_ad_action") || Device::Instance().Network() != Reachability::None)
    return false;
  using enum TrackEvents::AdAction;
  const auto action = TrackEvents::Read<TrackEvents::AdActionData>(event).Action;
  return action == FailedLoadAd || action == FailedAd;
}

void Note(const char* text, std::source_location place = std::source_location::current()) {
  PublisherLog::Write(PublisherLogLevel::Info, text, place);
}
}  // namespace

// Each member may use those above it.
struct HelvixPublishing::Parts {
  explicit Parts(const PublisherAddress& place)
      : Client({{place.DevelopmentAddress, place.StagingAddress, place.Address}, place.GameId, place.Flavour}, Settings,
               Identities, Loads) {}

  void Apply(const ServerJson& config) {
    Settings.SetRemoteConfig(config);
    Store.SetMostBytes(Settings.MaxDiskUsage);
    if (Settings.EnableSdk == false) Store.Clear();
  }

  PublisherSettings Settings;
  std::map<std::string, std::string> Metadata;
  AppLoadIds Loads;
  HelvixIdentityStore Identities;
  PublisherClient Client;
  HelvixIdentityCalls Calls{Identities, Client};
  EventStore Store{Engine::Instance().Options().Data};
  OsmirClient Experiments{Client, Settings, Identities};
  RemoteConfigProvider RemoteConfig{Experiments};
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
  if (IsStarted()) _parts->Loads.End();
}

HelvixIdentityCalls* HelvixPublishing::Identities() {
  return _parts && _isStarted != false ? &_parts->Calls : nullptr;
}
OsmirClient* HelvixPublishing::Experiments() {
  return _parts ? &_parts->Experiments : nullptr;
}
PublisherSettings* HelvixPublishing::Config() {
  return _parts ? &_parts->Settings : nullptr;
}

void HelvixPublishing::Start(bool isDebugMode, PublisherLogLevel logLevel) {
  if (!_parts) return;
  if (_isStarted) return Note("Start() cannot be called after SDK is started or stopped.");
  _isStarted = true;
  Parts& parts = *_parts;
  parts.Settings.DebugMode = isDebugMode;
  parts.Settings.LogLevel.Set(logLevel);
  AppInfo::Instance();  // notes the first launch
  if (const auto cached = RemoteConfigProvider::GetCachedConfig()) parts.Apply(*cached);
  parts.Collected =
      parts.Collector.Collected.Subscribe({this, [this](TrackEvent event) { LogEvent(std::move(event)); }});
  parts.NetworkChanged = parts.Collector.NetworkChanged.Subscribe({this, [&parts] { parts.Flusher.FlushNow(); }});
  parts.Collector.Start();
  parts.Flusher.Start();
  auto& routines = Routines::Instance();
  routines.Start(FollowRemoteConfig());
  routines.Start(KeepTokenValid());
  Note("The SDK is started.");
}
void HelvixPublishing::Stop() {
  if (!_parts) return;
  if (_isStarted) return Note("Stop() cannot be called after SDK is started or stopped.");
  _isStarted = false;
  _parts->Store.Clear();
  _parts->Identities.Stop();
  _parts->Logs.Stop();
  Note("The SDK is stopped.");
}

Routine HelvixPublishing::FollowRemoteConfig() {
  const StepwiseResult<std::optional<ServerJson>> config;
  co_await _parts->RemoteConfig.GetRemoteConfig(config);
  _parts->Apply(config.Result().value_or(ServerJson::Parse("{}")));  // the defaults let the kit work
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
  if (!_parts || _isStarted == false || _parts->Settings.EnableSdk == false) return;
  if (!event.IsStructured)
    return PublisherLog::Write(
        PublisherLogLevel::Warning,
        "Custom (non-structured) events are not supported in this SDK version. Ignoring the event.");
  if (!_parts->Settings.DebugMode && IsIgnoredOffline(event)) return;
  if (!event.AppLoadId) event.AppLoadId = _parts->Loads.CurrentId();
  if (!_parts->Calls.IsChanging()) event.PlayerId = _parts->Identities.PlayerId();
  Payload metadata;
  for (const auto& [key, value] : _parts->Metadata) metadata.Add(key, value);
  event.Metadata = metadata.Text();
  _parts->Store.Add(std::move(event));
}
void HelvixPublishing::LogEvent(const std::string& name, const Payload& data) {
  Assert(!WithoutBlanks(name).empty(), "an event needs a name");
  TrackEvent event(name, data);
  event.IsStructured = false;
  LogEvent(std::move(event));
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
