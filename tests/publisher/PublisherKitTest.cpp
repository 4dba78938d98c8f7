// The publisher's kit as the game's own code can use it, beyond what it does by itself.
#include <gmock/gmock.h>

#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "foundation/helpers/Gzip.h"
#include "publisher/AppInfo.h"
#include "publisher/AppLoadIds.h"
#include "publisher/HelvixIdentityCalls.h"
#include "publisher/HelvixPublishing.h"
#include "publisher/HttpLog.h"
#include "publisher/OsmirClient.h"
#include "publisher/PublisherLog.h"
#include "publisher/TrackEvents.h"
#include "tests/publisher/KitWorld.h"
#include "tests/support/FreshFolder.h"

namespace game {
namespace {
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

HelvixPublishing& Kit() {
  return HelvixPublishing::Instance();
}

// All lines of the kit's log, whatever the game's log takes of them.
struct KitLog : Life {
  std::vector<std::string> Lines;
  const Subscription Written =
      PublisherLog::Instance().Written.Subscribe({this, [this](const auto& line) { Lines.push_back(line.Text); }});
};

TEST(PublisherKit, LogsWhatItAsksAndHearsWithoutSecrets) {
  LiveWorld server;
  KitWorld run(server);
  const KitLog log;
  Bridge().SetRemoteConfigData(On);
  run.Pass(30);
  run.Line().Mishaps = {{.Part = "session", .Status = 401}, {.Part = "track/events", .Status = 404}};
  Kit().Identities()->SetWithToken("JWT.game");
  Kit().Identities()->RenewToken();
  Earn(1);
  run.Pass(30);
  EXPECT_THAT(log.Lines,
              Contains(AllOf(HasSubstr("Http Request\nPOST https://publisher.example/publisher/track/events"),
                             HasSubstr("\nContent-Encoding: gzip\n\n{\"clientId\":3,"))));
  EXPECT_THAT(log.Lines,
              Contains(AllOf(HasSubstr("Http Response\nOK Success "), HasSubstr("\"player_id\":\"700000\""))));
  EXPECT_THAT(log.Lines, Contains(HasSubstr("Http Response\nUnauthorized HttpError ")));
  for (const std::string& line : log.Lines) {
    EXPECT_LE(line.size(), 1024u + 500);
    EXPECT_THAT(line, AllOf(Not(HasSubstr("JWT.")), Not(HasSubstr("a secret"))));
  }
}

TEST(PublisherKit, SendsTheExceptionOfALineToo) {
  LiveWorld server;
  KitWorld run(server);
  Bridge().SetRemoteConfigData(On);
  run.Pass(5);
  Kit().Config()->SetRemoteConfig(ServerJson::Parse(
      R"({"helvixLogServiceConfig": "{\"isEnabled\": true, \"sampling\": [{\"logLevel\": 4, \"samplingRate\": 1}]}"})"));
  try {
    throw std::runtime_error("out of paper");
  } catch (...) {
    PublisherLog::Write(PublisherLogLevel::Error, "cannot print");
  }
  run.Pass(15);
  std::string sent;
  for (const auto& request : run.Line().Requests)
    if (request.Url.find("/log/v1/") != std::string::npos) sent += Gzip::Decompress(request.Body, 1 << 20).value_or("");
  EXPECT_THAT(sent, AllOf(HasSubstr("cannot print"), HasSubstr(R"("exceptionMessage":"out of paper")")));
}

TEST(PublisherKit, HidesSecretsInWhateverFormTheyCome) {
  const std::string filler(1000, 'x');
  const std::string bodies[] = {R"({"token":["JWT.a","JWT.b"],"id":7})", R"({"secret" : {"value":"JWT.a"},"id":7})",
                                R"({"refreshToken":"a\"JWT.","id":7})",
                                R"({"id":7,"x":")" + filler + R"(","token":"JWT.abcdefghijklmnopq"})"};
  for (const std::string& body : bodies) {
    const std::string line =
        HttpLog::Describe({.Url = "https://a/?access_token=JWT.+/=&b=1", .Body = body, .Headers = {}, .SaveTo = {}});
    EXPECT_THAT(line, AllOf(Not(HasSubstr("JWT.")), HasSubstr("\"id\":7"), HasSubstr("&b=1")));
  }
}

TEST(PublisherKit, CanBeStoppedInPlaceOfBeingStarted) {
  LiveWorld server;
  KitWorld run(server);
  Earn(1);
  run.Pass(1);
  const StepwiseResult<Assignment> assignment;
  Routines::Instance().Start(Kit().Experiments()->GetAssignment("colours", {}, {}, assignment));
  Kit().Stop();
  Earn(2);
  Bridge().SetRemoteConfigData(On);
  run.Pass(30);
  EXPECT_FALSE(Kit().IsStarted());
  EXPECT_FALSE(Kit().Identities());
  EXPECT_THAT(run.Line().Requests, IsEmpty());
  EXPECT_FALSE(std::filesystem::exists(run.Engine().Options().Data / "eventBuffer.log"));
  EXPECT_EQ(assignment.Result().Error->Message, "Helvix Identity is not available. The SDK might have stopped.");
}

TEST(PublisherKit, TellsTheVariantsOfExperiments) {
  LiveWorld server;
  KitWorld run(server);
  Bridge().SetRemoteConfigData(On);
  run.Pass(30);
  const struct {
    const char* Experiment;
    int Status;
    const char *Variant, *Code, *Message;
  } cases[] = {
      {"all_games_publishing_sdk_config", 200, "desk", "", ""},
      {"colours", 200, "", OsmirClient::SdkErrorCodeNotFound, "Experiment 'colours' is not found."},
      {" ", 200, "", OsmirClient::SdkErrorCodeNotFound, "Experiment ' ' is not found."},
      {"colours", 500, "", OsmirClient::SdkErrorCodeUnknown, "Invalid HTTP response code : InternalServerError"}};
  for (const auto& is : cases) {
    if (is.Status != 200) run.Line().Mishaps = {{.Part = "assignments", .Status = is.Status, .Times = 4}};
    const StepwiseResult<Assignment> assignment;
    Routines::Instance().Start(Kit().Experiments()->GetAssignment(is.Experiment, {}, {}, assignment));
    run.Pass(30);
    const Assignment& found = assignment.Result();
    EXPECT_EQ(found.Variant, is.Variant) << is.Experiment;
    EXPECT_EQ(found.Error ? found.Error->Code : "", is.Code) << is.Experiment;
    EXPECT_EQ(found.Error ? found.Error->Message : "", is.Message);
  }
}

TEST(PublisherKit, WorksAsTheGameHasSetIt) {
  LiveWorld server;
  KitWorld run(server);
  PublisherSettings& config = *Kit().Config();
  config.ClientId = 13;
  config.MaxFlushingInterval.Set(40);
  const ServerJson fromServer = ServerJson::Parse(R"({"trackMaxFlushingIntervalSecs": 20})");
  config.SetRemoteConfig(fromServer);
  EXPECT_EQ(config.MaxFlushingInterval, 40);
  config.MaxFlushingInterval.Set(0);
  EXPECT_EQ(config.MaxFlushingInterval, 20);
  config.SetRemoteConfig(ServerJson::Parse("{}"));
  EXPECT_EQ(config.MaxFlushingInterval, 10) << "what the server no longer says does not count";
  Bridge().SetRemoteConfigData(On);
  run.Pass(1);
  EXPECT_THAT(run.Line().Requests.at(0).Headers, Contains(std::pair<std::string, std::string>("client-id", "13")));

  std::vector<std::string> shown;
  const auto listener = Log::Listen([&](LogKind, std::string_view line) { shown.emplace_back(line); });
  PublisherLog::Write(PublisherLogLevel::Info, "hidden");
  config.LogLevel.Set(PublisherLogLevel::Info);
  PublisherLog::Write(PublisherLogLevel::Info, "shown");
  EXPECT_THAT(shown, ElementsAre(HasSubstr("shown")));
}

TEST(PublisherKit, SendsAtOnceWhatWaitsWhenThePlayerLooksElsewhere) {
  LiveWorld server;
  KitWorld run(server);
  Bridge().SetRemoteConfigData(On);
  run.Pass(30);
  run.Line().Heard().All.clear();
  Earn(1);
  run.Pass(1);
  EXPECT_THAT(run.Names(), IsEmpty());
  Device::Instance().FocusChanged(false);
  run.Pass(1);
  EXPECT_THAT(run.Names(), ElementsAre("economy.game_economy.1.0.3"));
  run.Line().Heard().All.clear();
  Device::Instance().FocusChanged(true);
  run.Pass(30);
  EXPECT_THAT(run.Names(), Contains("count.warm_app_load_id.1.0.0"));
}

// Only earlier versions of the kit have stored such events. A loss of power may have torn their list.
TEST(PublisherKit, SendsEventsOfTheGamesOwnApart) {
  LiveWorld server;
  const FreshFolder data;
  {
    const World earlier;
    TrackEvent own("shop.opened", Payload().Add("door", 2));
    own.IsStructured = false;
    const std::string event = own.Serialize();
    ASSERT_TRUE(WriteFile(data / "eventBuffer.json", "[" + event + "," + event.substr(0, event.size() / 2)));
  }
  KitWorld run(server, data);
  const KitLog log;
  Kit().LogEvent("shop.closed", {});
  run.Line().Mishaps = {{.Part = "track/events", .Status = 404, .Times = 9}};
  Bridge().SetRemoteConfigData(On);
  run.Pass(30);
  EXPECT_THAT(log.Lines, Contains(HasSubstr(R"("eventNamespace":"shop","eventName":"opened","eventData":{"door":2})")));
  EXPECT_THAT(log.Lines, Not(Contains(HasSubstr("closed"))));
}

TEST(PublisherKit, ReadsBackWhatEventsTell) {
  const World world;
  using namespace TrackEvents;
  const auto ad = Read<AdImpressionData>(PubSdkAdImpression({.AdUnitId = "u1", .NetworkPlacementId = "p:1"}));
  EXPECT_EQ(ad.AdUnitId, "u1");
  EXPECT_EQ(ad.NetworkPlacementId, "p:1");
  EXPECT_FALSE(ad.CountryCode);
  GameEconomyData change{"Win", "coin", 5, 10, 15};
  change.CurrencyFlow = CurrencyFlow::Free;
  const auto economy = Read<GameEconomyData>(GameEconomy(change));
  EXPECT_EQ(economy.EndingBalance, 15);
  EXPECT_EQ(economy.CurrencyFlow, CurrencyFlow::Free);
  PurchaseData purchase;
  purchase.IsMdsPurchase = true;
  EXPECT_TRUE(Read<PurchaseData>(PubSdkPurchase(purchase)).IsMdsPurchase);
  EXPECT_EQ(Read<HxidLinkData>(HxidLink({"7"})).TrackingSource, "publishing_sdk");

  const auto saying = [](const char* data) { return TrackEvent("other", Payload::FromText(data)); };
  EXPECT_EQ(Read<DeviceTrackingData>(saying(R"({"family":"GPSADID"})")).Type, DeviceIdType::GpsAdid);
  EXPECT_EQ(Read<DeviceTrackingData>(saying("{}")).Type, DeviceIdType::Duid);
  EXPECT_EQ(Read<GameLocaleData>(saying(R"({"phylum":"Gameboard_Lang"})")).Type, LocaleType::GameUiLang);
  EXPECT_EQ(Read<AdLoadedDetailsData>(saying(R"({"value":100})")).BannerSize, std::nullopt);
  EXPECT_EQ(Read<DemographicsData>(saying(R"({"birthDate":"1990-3-5"})")).BirthDate, std::nullopt);
  EXPECT_EQ(Read<CountData>(saying(R"({"value":"5","kingdom":5})")).Value, std::nullopt) << "a text is no number";
  EXPECT_EQ(Read<CountData>(saying(R"({"value":"5","kingdom":5})")).Kingdom, std::nullopt);
  EXPECT_EQ(Read<AuthMethodData>(saying("{}")).AuthMethodId, -1);
}

TEST(PublisherKit, ReadsAccountsWhateverTheCaseOfTheirKeys) {
  LiveWorld server;
  KitWorld run(server);
  const PublisherSettings settings;
  const AppLoadIds loads;
  HelvixIdentityStore store;
  PublisherClient client({{"", "", PublisherLine::Address}, "500", ""}, settings, store, loads);
  HelvixIdentityCalls calls(store, client);
  const auto answer = [&](const char* part, const char* body) {
    run.Line().Mishaps.push_back({.Part = part, .Status = 200, .Body = body});
  };
  answer("hxids/map", R"({"500:ada": {"18": "77"}})");
  answer("account/create", R"({"Data": {"Game_Account": {"App_Id": 500, "Player_Id": "7"},)"
                           R"("Hxis_Token": {"Token": "JWT.Abc", "Expires_At": "4102444800"},)"
                           R"("Install_Credentials": {"Id": 1, "Secret": "A Secret"}}})");
  calls.SetWithNetworkUserId(48, "Ada");
  run.Pass(1);
  ASSERT_TRUE(store.Identity());
  EXPECT_EQ(store.Identity()->PlayerId(), 77);
  EXPECT_EQ(store.Identity()->Token, "JWT.Abc");
  EXPECT_EQ(store.Identity()->InstallCredentials->Secret, "A Secret");

  answer("session", R"({"NetworkId": 18, "appId": 500, "PLAYERID": 8, "expiration": 4102444800})");
  calls.SetWithToken("JWT.Game");
  run.Pass(1);
  EXPECT_EQ(store.Identity()->PlayerId(), 8);
}

TEST(PublisherKit, KnowsItsFirstLaunch) {
  LiveWorld server;
  const FreshFolder data;
  int64_t first = 0;
  for (const bool isFirst : {true, false}) {
    const KitWorld run(server, data);
    EXPECT_EQ(AppInfo::Instance().IsFirstLaunch(), isFirst);
    if (isFirst) first = AppInfo::Instance().FirstLaunchTs();
    EXPECT_EQ(AppInfo::Instance().FirstLaunchTs(), first);
  }
}

TEST(PublisherKit, ReadsVersionsBeforeTheirRelease) {
  for (const auto& [text, full] : {std::pair{"1.2.0", "1.2.0"},
                                   {"2.0.1-beta.3", "2.0.1-beta.3"},
                                   {"2.0.1-rc", "2.0.1-rc"},
                                   {"2.0.1-rc.1.2", "2.0.1"},
                                   {"1.2", "0.0.0"},
                                   {"1.2.0-beta.x", "0.0.0"}})
    EXPECT_EQ(SemVersion::Parse(text).FullVersion(), full) << text;
}
}  // namespace
}  // namespace game
