#include "publisher/AutoEventCollector.h"

#include "analytics/AnalyticsCommonDataService.h"
#include "engine/core/Clock.h"
#include "engine/core/Routines.h"
#include "engine/files/Preferences.h"
#include "foundation/app/Constants.h"
#include "foundation/texts/TextParts.h"
#include "publisher/AppInfo.h"
#include "publisher/AppLoadIds.h"
#include "publisher/HelvixIdentity.h"
#include "publisher/HelvixPublishing.h"
#include "publisher/PublisherClient.h"
#include "publisher/PublisherDevice.h"

namespace game {
AutoEventCollector::AutoEventCollector(AppLoadIds& loads, HelvixIdentityStore& identities,
                                       const PublisherSettings& settings, const PublisherClient& client)
    : _loads(loads), _identities(identities), _settings(settings), _client(client) {}

void AutoEventCollector::Collect(TrackEvent event) {
  event.IsAutoCollected = true;
  Collected(std::move(event));
}

void AutoEventCollector::Start() {
  CollectLaunch();
  Collect(
      TrackEvents::ColdAppLoadId(_loads.PreviousColdId().value_or(_loads.ColdId()), _loads.ColdId(), "OnAppStarted"));
  Collect(TrackEvents::ColdAppLoadCounter(_loads.ColdIdCounter()));
  Collect(TrackEvents::ServerLoadId(_loads.ServerLoadId()));
  _news.push_back(_loads.WarmIdChanged.Subscribe({this, [this](const char* reason) {
    Collect(TrackEvents::WarmAppLoadId(_loads.ColdId(), _loads.WarmId(), reason));
    Collect(TrackEvents::WarmAppLoadCounter(_loads.WarmIdCounter()));
    Collect(TrackEvents::ServerLoadId(_loads.ServerLoadId()));
  }}));
  _news.push_back(_identities.PlayerChanged.Subscribe(
      {this, [this](std::optional<int64_t> before, std::optional<int64_t> now) { CollectPlayer(before, now); }}));
  auto& routines = Routines::Instance();
  routines.Start(CollectInstall());
  routines.Start(CollectAdvertisingId());
  routines.Start(WatchNetwork());
}

void AutoEventCollector::CollectLaunch() {
  Collect(TrackEvents::PlayerActive());
  Collect(TrackEvents::PlayerDemographics(_client.GameId(), "appLoadId-metadata", true));
  Collect(TrackEvents::DeviceLocale(PublisherDevice::PreferredLanguage()));
  Collect(TrackEvents::ClientBuildVersion(Constants::GameVersion().ToString()));
  Collect(TrackEvents::ClientMake(ToLowerCase(PublisherDevice::Manufacturer())));
  Collect(TrackEvents::ClientModel(PublisherDevice::DeviceModel()));
  Collect(TrackEvents::ClientOsVersion(PublisherDevice::OperatingSystem(), PublisherDevice::OperatingSystemVersion()));
  Collect(TrackEvents::ClientPlatform(ToLowerCase(PublisherDevice::Platform())));
  CollectNetwork();
  Collect(TrackEvents::PackageVersion({.PackageName = HelvixPublishing::PackageName,
                                       .PackageVersion = AppInfo::SdkVersion().BaseVersion(),
                                       .Language = _client.Flavour()}));
}
void AutoEventCollector::CollectNetwork() {
  Collect(TrackEvents::ClientNetworkCarrier(PublisherDevice::CarrierName()));
  Collect(TrackEvents::ClientNetworkConnection(PublisherDevice::ConnectionType()));
}
void AutoEventCollector::CollectPlayer(std::optional<int64_t> before, std::optional<int64_t> now) {
  if (const auto& identity = _identities.Identity(); identity && identity->NetworkUser)
    if (const auto& user = *identity->NetworkUser; !user.NetworkUserId.empty())
      Collect(TrackEvents::AuthMethod({.AuthMethodId = user.NetworkId, .AuthMethodUserId = user.NetworkUserId}));
  if (before && now) Collect(TrackEvents::HxidLink({.LinkedHxid = std::to_string(*before)}));
}

// Reports the installation once, when it is known who plays and that the publisher wants to hear of it.
Routine AutoEventCollector::CollectInstall() {
  constexpr auto mark = "HelvixPublishing.IsInstallEventLogged";
  if (Preferences::Instance().Text(mark) == "true") co_return;
  while (!_identities.IsReady() || !_settings.EnableSdk) co_await NextFrame();
  if (!*_settings.EnableSdk) co_return;
  const HelvixIdentity& identity = *_identities.Identity();
  Collect(TrackEvents::PlayerAuth(
      std::to_string(identity.NetworkUser ? identity.NetworkUser->NetworkId : identity.NetworkId)));
  Preferences::Instance().SetText(mark, "true");
  Preferences::Instance().Save();  // the event is on the disk already, and a kill in the next second must not repeat it
}

// Reports nothing if the player objects, or may be a child. A phone without such an id never names one.
Routine AutoEventCollector::CollectAdvertisingId() {
  constexpr double patience = 10;
  const double end = Clock::Instance().RealTime() + patience;
  while (!AnalyticsCommonDataService::Instance().AdvertisingId() && Clock::Instance().RealTime() < end)
    co_await NextFrame();
  if (PublisherDevice::MayTellAdvertisingIds()) Collect(TrackEvents::GoogleAid(PublisherDevice::GoogleAdvertisingId()));
}

// Asks again and again, because the device does not tell when the network changes.
Routine AutoEventCollector::WatchNetwork() {
  for (Reachability last = Device::Instance().Network();;) {
    co_await RealSeconds(double(_settings.NetStatusUpdateInterval));
    const Reachability now = Device::Instance().Network();
    if (std::exchange(last, now) == now) continue;
    CollectNetwork();
    NetworkChanged();
  }
}
}  // namespace game
