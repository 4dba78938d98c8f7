// What is told to the publisher arrives once, and in the name of the player whom it belongs to.
#include <gmock/gmock.h>

#include <random>

#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskDevice.h"
#include "engine/device/AnalyticsLibrary.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "publisher/EventStore.h"
#include "publisher/HelvixIdentityCalls.h"
#include "publisher/HelvixPublishing.h"
#include "publisher/LogServiceClient.h"
#include "publisher/PublisherDevice.h"
#include "publisher/TrackEvents.h"
#include "publisher/TrackFlusher.h"
#include "tests/publisher/KitWorld.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/FullDisk.h"
#include "tests/support/LongRuns.h"

namespace game {
namespace {
using testing::Contains;
using testing::ElementsAre;
using testing::IsSupersetOf;
using testing::Not;

TEST(Publisher, HearsOfTheStartAndOfWhatWasBeforeIt) {
  LiveWorld server;
  KitWorld run(server);
  Bridge().SendTermsOfServiceAcceptEvent();
  run.Pass(1);
  EXPECT_TRUE(run.Line().Requests.empty()) << "nobody has switched it on";
  Bridge().SetRemoteConfigData(On);
  run.Pass(30);
  EXPECT_THAT(run.Names(),
              IsSupersetOf(
                  {"count.terms_of_service.1.0.1", "visit.player_active.1.0.1", "demographic.player_demographics.1.0.0",
                   "count.device_locale.1.0.1", "count.client_build_version.1.0.0",
                   "count.client_network_carrier.1.0.1", "count.package_version.1.0.2", "count.cold_app_load_id.1.0.0",
                   "count.cold_app_load_counter.1.0.0", "count.server_load_id.1.0.0", "install.player_auth.1.0.0"}));
  const auto& first = run.Line().Requests.front();
  EXPECT_EQ(first.Url, std::string(PublisherLine::Address) + "/hxis/v2/app/500/account/create/v2");
  EXPECT_THAT(first.Headers, Contains(std::pair<std::string, std::string>("app-id", "500")));
  EXPECT_THAT(run.Line().Requests.back().Headers,
              Contains(std::pair<std::string, std::string>("Authorization", "JWT.desk")));
  run.Line().Heard().All.clear();
  run.Engine().NotifyPause(true);
  run.Pass(1);
  EXPECT_THAT(run.Names(), ElementsAre("count.warm_app_load_id.1.0.0", "count.warm_app_load_counter.1.0.0",
                                       "count.server_load_id.1.0.0"));
}

TEST(Publisher, IsSwitchedOnByTheServerForAShareOfThePlayers) {
  const struct {
    const char* Configuration;
    bool IsOn;
  } cases[] = {
      {On, true},
      {R"({"enabled": false, "platform_android": true, "version_min": "1.0", "rollout_percentage": 100})", false},
      {R"({"enabled": true, "platform_ios": true, "version_min": "1.0", "rollout_percentage": 100})", false},
      {R"({"enabled": true, "platform_android": true, "version_min": "9.0", "rollout_percentage": 100})", false},
      {R"({"enabled": true, "platform_android": true, "version_min": "1.0", "rollout_percentage": 0})", false},
      {R"({"enabled": true, "platform_android": true, "rollout_percentage": 100})", false},
      {"[]", false},
      {"<html>", false}};
  for (const auto& [configuration, isOn] : cases) {
    LiveWorld server;
    KitWorld run(server);
    Earn(5);
    Bridge().SetRemoteConfigData(configuration);
    EXPECT_EQ(HelvixPublishing::Instance().IsStarted(), isOn) << configuration;
  }
}

// A day without a connection, with kills in the middle of a line of the log, then a line that loses answers.
TEST(Publisher, HearsEachEventOfADayOfflineOnce) {
  LiveWorld server;
  std::mt19937 dice(SeedOf(7));
  auto data = std::make_unique<FreshFolder>();
  int64_t earned = 0;
  const int some = InLongRuns(1000, 100);
  for (const double secondsUntilKill : {0.0, 0.1, 11.0, 25.0, 0.0}) {
    auto killed = std::make_unique<FreshFolder>();  // outlives the game, which writes until its end
    KitWorld game(server, *data);
    DeskDevice::Instance().SetNetwork(Reachability::None);
    game.Pass(0.3);
    for (int i = 0; i < some; ++i) Earn(++earned);
    game.Pass(secondsUntilKill);
    for (int i = 0; i < some; ++i) Earn(++earned);
    Earn(-1);  // the kill comes in the middle of this
    CopyData(*data, *killed);
    const auto log = *killed / "eventBuffer.log";
    std::filesystem::resize_file(log, std::filesystem::file_size(log) - 2 - dice() % 300);
    data.swap(killed);
  }

  KitWorld game(server, *data);
  game.Line().Mishaps = {{.Part = "track/events", .IsHeard = true, .Times = 4},
                         {.Part = "track/events", .Status = 503, .Times = 4}};
  Bridge().SetRemoteConfigData(On);
  game.Pass(300 + some);
  std::map<std::string, int> times;
  for (const auto& event : game.Line().Heard().All)
    if (event.Name == "economy.game_economy.1.0.3") ++times[event.Data];
  EXPECT_EQ(times.size(), size_t(earned));
  for (const auto& [event, count] : times) EXPECT_EQ(count, 1) << event;
  EXPECT_GT(game.Line().Heard().Repeats, 0);
}

TEST(Publisher, MayBeSwitchedOffWhileEventsAreUnderWay) {
  LiveWorld server;
  KitWorld run(server);
  const FreshFolder folder;
  EventStore store(folder);
  store.Add(TrackEvents::PlayerActive());
  run.Pass(1);
  const auto batch = store.NextBatch(10, [](const TrackEvent&) { return true; });
  ASSERT_EQ(batch.Events.size(), 1u);
  store.Clear();
  store.Add(TrackEvents::PlayerActive());
  store.Remove(batch);
  EXPECT_EQ(store.Count(), 1u);
}

TEST(Publisher, KeepsInMemoryWhatTheDiskMayNotHave) {
  LiveWorld server;
  KitWorld run(server);
  const FreshFolder folder;
  for (const int64_t room : {0, 25 << 20}) {
    EventStore store(folder);
    store.SetMostBytes(room);
    run.Pass(1);
    EXPECT_EQ(store.Count(), 0u) << "of the run before";
    store.Add(TrackEvents::PlayerActive());
    EXPECT_EQ(store.Count(), 1u);
  }
  EventStore store(folder);
  run.Pass(1);
  EXPECT_EQ(store.Count(), 1u);
}

TEST(Publisher, HearsOnceOfWhatHappenedWhileTheDiskWasFull) {
  LiveWorld server;
  KitWorld run(server);
  run.IgnoreErrors();
  const FreshFolder folder;
  {
    EventStore store(folder);
    run.Pass(1);
    store.Add(TrackEvents::PlayerActive());
    {
      const NoRoomForFiles full;
      run.Pass(11);
    }
    store.Add(TrackEvents::PlayerActive());
    {
      const NoRoomForFiles full;
      store.Remove(store.NextBatch(2, [](const TrackEvent&) { return true; }));
      store.Add(TrackEvents::PlayerActive());
      run.Pass(11);
    }
    run.Pass(21);
  }
  EventStore store(folder);
  run.Pass(1);
  EXPECT_EQ(store.Count(), 1u);
}

TEST(Publisher, TakesEachAnswerForWhatItIs) {
  using enum TrackFlusher::Outcome;
  for (const auto& [status, outcome] : {std::pair{200, Delivered},
                                        {299, Delivered},
                                        {304, Delivered},
                                        {302, Failed},
                                        {308, Failed},
                                        {400, Refused},
                                        {404, Refused},
                                        {401, Failed},
                                        {403, Failed},
                                        {500, Failed},
                                        {0, Failed}})
    EXPECT_EQ(TrackFlusher::OutcomeOf(status), outcome) << status;

  LiveWorld server;
  KitWorld run(server);
  Bridge().SetRemoteConfigData(On);
  run.Pass(30);
  run.Line().Heard().All.clear();
  run.Line().Mishaps = {{.Part = "track/events", .Status = 400, .Times = 5}};
  Earn(1);
  run.Pass(600);
  Earn(2);
  run.Pass(600);
  ASSERT_EQ(run.Line().Heard().All.size(), 1u) << "what is refused five times goes";
  EXPECT_THAT(run.Line().Heard().All[0].Data, testing::HasSubstr(R"("amount1":2)"));

  run.Line().Requests.clear();
  run.Line().Mishaps = {{.Part = "track/events", .Status = 401}};
  Earn(3);
  run.Pass(60);
  EXPECT_EQ(run.Line().Heard().All.size(), 2u);
  EXPECT_THAT(run.Line().Requests, Contains(testing::Field(&WebRequest::Url, testing::HasSubstr("token/refresh/v2"))));
}

TEST(Publisher, HearsOthersWhereItsServiceFailsAtSome) {
  LiveWorld server;
  KitWorld run(server);
  Bridge().SetRemoteConfigData(On);
  run.Pass(30);
  auto& heard = run.Line().Heard().All;
  heard.clear();
  run.Line().Mishaps = {{.Part = "track/events", .Status = 500, .Times = 4}};
  Earn(1);
  run.Pass(10);
  Earn(2);
  run.Pass(60);
  ASSERT_EQ(heard.size(), 2u);
  EXPECT_THAT(heard[0].Data, testing::HasSubstr(R"("amount1":2)"));

  // Ten events are sent together, and are refused together.
  heard.clear();
  run.Line().Mishaps = {{.Part = "track/events", .Status = 400}};
  for (int i = 1; i <= 11; ++i) Earn(i);
  run.Pass(60);
  ASSERT_EQ(heard.size(), 11u);
  EXPECT_THAT(heard[0].Data, testing::HasSubstr(R"("amount1":11)"));
}

TEST(Publisher, KnowsWhoPlays) {
  constexpr int64_t guest = 700'000, ada = 9'000'001, bob = 9'000'002;
  LiveWorld server;
  KitWorld run(server);
  Bridge().SetRemoteConfigData(On);
  run.Pass(30);
  const auto playerOfNext = [&] {
    static int64_t coins = 0;
    const std::string mark = fmt::format(R"("amount1":{},)", ++coins);
    Earn(coins);
    run.Pass(60);
    for (const auto& event : run.Line().Heard().All)
      if (event.Data.find(mark) != event.Data.npos) return event.Player;
    return int64_t(0);
  };
  EXPECT_EQ(playerOfNext(), guest);
  Bridge().SetHelvixId(1);
  EXPECT_EQ(playerOfNext(), ada) << "also before his number is known";
  // The answer about Ada comes after that about Bob.
  Bridge().SetHelvixId(0);
  run.Pass(5);
  run.Line().Mishaps = {{.Part = "hxids/map", .Seconds = 20}};
  Bridge().SetHelvixId(1);
  run.Pass(1);
  Bridge().SetHelvixId(2);
  EXPECT_EQ(playerOfNext(), bob);
  run.Line().Mishaps = {{.Part = "hxids/map", .Status = 404}};
  Bridge().SetHelvixId(1);
  EXPECT_EQ(playerOfNext(), guest) << "and never the one before";
  const std::string stored = Preferences::Instance().Text("HelvixPublishing.HelvixIdentity");
  EXPECT_THAT(stored, Not(testing::HasSubstr("JWT.")));
  EXPECT_THAT(stored, Not(testing::HasSubstr("a secret")));
}

TEST(Publisher, TriesAgainToOpenAnAccount) {
  LiveWorld server;
  KitWorld run(server);
  run.Line().Mishaps = {{.Part = "account/create", .Status = 500, .Times = 4}};
  Earn(1);
  Bridge().SetRemoteConfigData(On);
  run.Pass(50);
  EXPECT_THAT(run.Names(), testing::IsEmpty());
  run.Pass(100);
  EXPECT_THAT(run.Names(), Contains("economy.game_economy.1.0.3"));
}

int64_t Creations(KitWorld& run) {
  return std::ranges::count_if(run.Line().Requests, [](const WebRequest& request) {
    return request.Url.find("account/create") != std::string::npos;
  });
}
// Without the game server's time, every token seems to have ended.
TEST(Publisher, MakesFewAccountsThatTheGameCannotUse) {
  LiveWorld server;
  KitWorld run(server);
  Clock::Instance().SetUtc(Clock::Instance().UtcNow() + std::chrono::hours(48));
  run.Line().Mishaps = {{.Part = "account/create", .Status = 201, .IsHeard = true, .Times = 2}};
  Bridge().SetRemoteConfigData(On);
  run.Pass(1000);
  EXPECT_THAT(Creations(run), testing::AllOf(testing::Ge(3), testing::Le(5)));
}
TEST(Publisher, KnowsOnePlayerWhoseClockIsAhead) {
  LiveWorld server;
  KitWorld run(server);
  const auto now = Clock::Instance().UtcNow();
  Clock::Instance().SetUtc(now + std::chrono::hours(48));
  TimeService::Instance().UpdateServerTime(TimeUtils::ToUnixTimeInSeconds(now));
  Bridge().SetRemoteConfigData(On);
  Earn(1);
  run.Pass(300);
  EXPECT_THAT(run.Names(), Contains("economy.game_economy.1.0.3"));
  EXPECT_EQ(Creations(run), 1);
}

TEST(Publisher, LearnsNoIdsOfWhoObjects) {
  const struct {
    const char* Country;
    bool Objects, IsTold;
  } cases[] = {{"US", false, true}, {"US", true, false}, {"KR", false, false}};
  for (const auto& is : cases) {
    LiveWorld server;
    KitWorld run(server);
    auto facts = Device::Instance().About();
    facts.Country = is.Country;
    Device::Instance().SetFacts(facts);
    UserPropertiesDao::Instance().IsCcpaEnabled.Set(is.Objects);
    Bridge().SetRemoteConfigData(On);
    Bridge().SendAppsflyerDeviceTrackingEvent("install", "device", true);
    run.Pass(30);
    const auto names = run.Names();
    EXPECT_EQ(std::ranges::count(names, "associate.appsflyer_device_tracking.1.0.3"), is.IsTold)
        << is.Country << is.Objects;
  }
}

TEST(Publisher, CountsEachKindUnderItsOwnKeys) {
  const World world;
  using namespace TrackEvents;
  const std::pair<TrackEvent, const char*> cases[] = {
      {AuthMethod({.AuthMethodId = -5, .AuthMethodUserId = "ada"}),
       R"({"attribute":"snuid_device_mapping","family":"publishing_sdk","value2":-1,"value1":"ada"})"},
      {PlayerDemographics("", "b", false), R"({"channel":"_b_external"})"},
      {PackageVersion({"p", "1.2.0", SdkType::Sdk3P}),
       R"({"counter":"count.package_version","phylum":"1.2.0","family":"sdk_3p","genus":"p"})"},
      {PubSdkAdImpression({.AdUnitId = "u1"}), R"({"counter":"pub_sdk_ad_impression","genus":"u1:"})"},
      {PubSdkAdLoadedDetails({.BannerSize = AdBannerSize::Size728x90}),
       R"({"counter":"pub_sdk_ad_loaded_details","value":72890})"},
      {GameEconomy({"Win", "coin", 5, 10, 15}),
       R"({"kingdom":"Win","currency1":"coin","amount1":5,"currency3":"10","currency4":"15"})"},
      {PubSdkPurchase({.IsMdsPurchase = true,
                       .IapName = "coins",
                       .PackagePrice = "€4.99",
                       .Provider = PaymentProvider::AppleItunesSandbox,
                       .ServiceTs = 7,
                       .ProviderTransactionId = "t",
                       .LocalAmount = 4.99}),
       R"({"clientId":495,"kingdom":"coins","phylum":"€4.99","provider":"apple_itunes_sandbox","service_ts":7,)"
       R"("status":"successful","transId":"t","local_amount":4.99})"},
      {AdjustDeviceTracking({"a", "d", DeviceIdType::GpsAdid, "13", "android"}),
       R"({"attribute":"adjust_device_tracking","value4":"a","value1":"d","family":"gpsadid","kingdom":"13",)"
       R"("phylum":"android"})"},
      {GameLocale({"de", LocaleType::GameboardLang}),
       R"({"counter":"locale","kingdom":"de","phylum":"gameboard_lang"})"},
      {Vppa(Agreement::Accept), R"({"counter":"vppa","kingdom":"accept"})"},
      {PubSdkAdAction({.Action = AdAction::FailedLoadAd}),
       R"({"counter":"pub_sdk_ad_action","kingdom":"failedLoadAd"})"}};
  for (const auto& [event, data] : cases) EXPECT_EQ(event.Data, data) << event.Name;

  TrackEvent event = cases[0].first;
  event.PlayerId = -9'007'199'254'740'993;  // more than a floating-point number holds
  event.BatchId = "b";
  const auto read = TrackEvent::Deserialize(ServerJson::Parse(event.Serialize()));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->Serialize(), event.Serialize());
}

TEST(Publisher, SetsTheKitUpFromAfar) {
  const World world;
  PublisherSettings settings;
  settings.SetRemoteConfig(ServerJson::Parse(
      R"({"trackMaxBatchSize": 0, "trackMaxFlushingIntervalSecs": 30.0, "trackMaxFlushingRetries": 2,)"
      R"("maxDiskUsageInBytes": -1,)"
      R"("logLevel": "ERROR", "trackEventConfigs": "{\"Count.Client_Make\": {\"samplingRate\": 0.25}}",)"
      R"("helvixLogServiceConfig": "{\"isEnabled\": true, \"Sampling\": [{\"LogLevel\": 4, \"samplingrate\": 1},)"
      R"({\"pattern\": \"time(out\", \"samplingRate\": 1}, {\"pattern\": \"Timeout\", \"samplingRate\": 0}]}"})"));
  EXPECT_EQ(settings.EnableSdk, true);
  EXPECT_EQ(settings.MaxBatchSize, 1);
  EXPECT_EQ(settings.MaxFlushingInterval, 10) << "30.0 is no whole number";
  EXPECT_EQ(settings.MaxFlushingRetries, 2);
  EXPECT_EQ(settings.MaxDiskUsage, 25 << 20) << "below 0 the usual limit holds";
  EXPECT_EQ(settings.LogLevel, PublisherLogLevel::Error);
  EXPECT_EQ(settings.SamplingRateOf(TrackEvents::ClientMake("a")), 0.25);
  EXPECT_EQ(settings.SamplingRateOf(TrackEvents::ClientModel("b")), 1);
  const auto isSent = [&](PublisherLogLevel level, const char* line) {
    return LogServiceClient::ShouldSample(settings, level, line);
  };
  EXPECT_TRUE(isSent(PublisherLogLevel::Error, "broken"));
  EXPECT_FALSE(isSent(PublisherLogLevel::Error, "a Timeout"));
  EXPECT_FALSE(isSent(PublisherLogLevel::Warning, "broken"));
}

TEST(Publisher, KnowsTheDeviceInItsOwnWords) {
  LiveWorld server;
  KitWorld run(server);
  const struct {
    const char *Maker, *System;
    bool IsTablet;
    int ClientId;
    const char *Platform, *Version;
  } cases[] = {{"Amazon", "Android OS 8", false, 24, "Amazon", "8.0"},
               {"Other", "Android OS 8.1.0", true, 13, "Android", "8.1.0"},
               {"", "unknown", false, 3, "Android", "0.0"}};
  for (const auto& is : cases) {
    auto facts = Device::Instance().About();
    facts.Maker = is.Maker;
    facts.System = is.System;
    facts.IsTablet = is.IsTablet;
    Device::Instance().SetFacts(facts);
    EXPECT_EQ(PublisherDevice::ClientId(), is.ClientId);
    EXPECT_EQ(PublisherDevice::Platform(), is.Platform);
    EXPECT_EQ(PublisherDevice::OperatingSystemVersion(), is.Version);
  }
  auto facts = Device::Instance().About();
  facts.GraphicsVersion = "OpenGL ES 3.2 Mesa 22.3.6";
  facts.HasMouse = true;
  facts.GameControllers = {"Pad"};
  Device::Instance().SetFacts(facts);
  const ServerJson all = ServerJson::Parse(PublisherDevice::All().Text());
  EXPECT_EQ(all["GraphicsApiVersion"].Text(), "3.2");
  EXPECT_EQ(all["DeviceControllerInfos"].Elements().at(1)["DeviceControllerName"].Text(), "Pad");
  EXPECT_EQ(all["Manufacturer"].Text(), "Unknown");
  EXPECT_EQ(all["DeviceUniqueIdentifier"].Text(), PublisherDevice::DeviceUniqueIdentifier());
}
}  // namespace
}  // namespace game
