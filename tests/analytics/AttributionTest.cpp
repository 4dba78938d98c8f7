// What advertisers hear of a player.
#include <Appsflyer/sendAppsflyerEventMessage.pb.h>
#include <Appsflyer/sendAppsflyerEventResponseMessage.pb.h>
#include <Appsflyer/updateDeviceMetadataMessage.pb.h>
#include <gmock/gmock.h>

#include "analytics/AnalyticsAPIService.h"
#include "analytics/attribution/AppsFlyerCheatPreventionService.h"
#include "analytics/attribution/AppsFlyerEventSenderService.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "engine/desk/DeskAttributionKit.h"
#include "engine/desk/DeskCrashReporter.h"
#include "engine/device/Device.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/ServiceWorld.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
using testing::ElementsAre;

// Tells which events the advertisers have heard since the last call of Told, or since this object was made.
class Kit {
 public:
  std::vector<std::string> Told() {
    std::vector<std::string> names;
    for (; _known < DeskAttributionKit::Instance().Events().size(); ++_known)
      names.push_back(DeskAttributionKit::Instance().Events()[_known].Name);
    return names;
  }

 private:
  size_t _known = DeskAttributionKit::Instance().Events().size();
};

TEST(Attribution, HearsWhichOfTheFirstDaysThePlayerWasHere) {
  const struct {
    std::vector<int> Hours;  // since the installation, when the player begins a level
    std::vector<std::string> Events;
  } cases[] = {{{2, 30, 31, 80}, {"d1_retention", "d3_retention"}},
               {{30, 50, 80, 81}, {"d1_retention", "d3_retention", "3day_retention"}},
               {{50, 80}, {"d3_retention"}},
               {{100}, {}}};
  for (const auto& [hours, events] : cases) {
    ServiceWorld world;
    GeneralDao::Instance();  // writes down when the game was installed
    Kit kit;
    for (const int hour : hours) {
      world.SetTime(ServiceWorld::Start + hour * 3600);
      AppsFlyerService::Instance().SendRetentionEvents();
    }
    EXPECT_EQ(kit.Told(), events) << hours[0];
  }
}

TEST(Attribution, CountsTheFirstTwoDaysOnEachDevice) {
  ServiceWorld world;
  auto& attribution = AppsFlyerService::Instance();
  const KeyPreference<int> mark("af_login_0_12");
  attribution.StartAppsFlyer();
  std::vector<std::string> events;
  for (const int hour : {-5, 0, 13, 30, 47, 48}) {
    world.SetTime(ServiceWorld::Start + hour * 3600);
    events.push_back(attribution.LoginEvent());
  }
  EXPECT_THAT(events, ElementsAre("login_0_12", "login_0_12", "login_12_24", "login_24_36", "login_36_48", ""));
  mark.Set(1);
  attribution.StartAppsFlyer();
  EXPECT_EQ(attribution.LoginEvent(), "");
  EXPECT_TRUE(mark.IsSet());

  GeneralDao::Instance().CachedDeviceIDForLogin.Set("the phone before");
  attribution.StartAppsFlyer();
  EXPECT_EQ(attribution.LoginEvent(), "login_0_12");
  EXPECT_FALSE(mark.IsSet()) << "the event goes out anew";
}

TEST(Attribution, HearsOfLevelsOnceTheServerKnowsThem) {
  ServiceWorld world;
  Kit kit;
  world.Pass(3 * 86400);
  AppsFlyerEventSenderService::Instance().Initialize();
  auto& levels = AppsFlyerCheatPreventionService::Instance();
  const auto win = [&](std::initializer_list<int> won) {
    for (const int level : won) {
      InventoryService::Instance().SetCurrentLevel(level + 1);
      levels.OnLevelWon(3);
    }
  };
  win({7, 9, 10, 155, 160, 2200, 2300, 10200});
  EXPECT_THAT(kit.Told(), ElementsAre());
  InventoryService::Instance().OnInventorySynced();
  EXPECT_THAT(kit.Told(),
              ElementsAre("level_7_completed", "level_10_completed", "level_160_completed", "level_2200_completed"));
  win({10});
  InventoryService::Instance().OnInventorySynced();
  EXPECT_THAT(kit.Told(), ElementsAre()) << "each once in an installation";
}

TEST(Attribution, GoesThroughTheServerWhereThatIsWished) {
  GameServer server;
  pb::SendAppsflyerEventResponseMessage taken;
  taken.add_processedclientkeys(1);
  server.Reply(pb::SEND_APPSFLYER_EVENT_MSG, taken);
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  game.RunUntil([] { return UserService::Instance().UserId() != 0; });
  KeyPrefsUtils::IsAppsflyerS2SEnabledByConfig.Set(true);
  KeyPrefsUtils::IsAppsflyerSDKDisabledByConfig.Set(true);
  Kit kit;
  AppsFlyerService::Instance().SendEvent({.Name = "first_purchase", .IsOnce = true, .IsS2S = true});
  game.Run(1);
  EXPECT_EQ(AppsFlyerEventDao::Instance().GetAllEntries().size(), 1) << "the server does not know the device yet";
  Device::Facts phone = Device::Instance().About();
  phone.SystemLevel = 34;
  Device::Instance().SetFacts(phone);
  DeskAnalyticsLibrary::Instance().SetAdvertisingId("ad-1");
  AnalyticsLibrary::Instance().RequestAdvertisingId();
  game.RunUntil([] { return AppsFlyerEventDao::Instance().GetAllEntries().empty(); }, 5);
  const auto device = server.Said<pb::UpdateDeviceMetadataMessage>(pb::UPDATE_DEVICE_METADATA_MSG);
  EXPECT_EQ(device.advertisingid(), "ad-1");
  EXPECT_EQ(device.osversion(), "34");
  const auto said = server.Said<pb::SendAppsflyerEventMessage>(pb::SEND_APPSFLYER_EVENT_MSG);
  ASSERT_EQ(said.events_size(), 1);
  EXPECT_EQ(said.events(0).eventname(), "first_purchase");
  EXPECT_EQ(said.events(0).data(), "");
  EXPECT_THAT(kit.Told(), ElementsAre());
}

TEST(Attribution, SaysWhatACampaignsNameTellsOnceThePlayerIsKnown) {
  HeadlessGame game({.Level = 12});
  const auto tags = [&] {
    game.Run(0.2);
    std::vector<std::string> data;
    for (const auto& event : DeskAnalyticsLibrary::Instance().Events())
      if (event.Name == "UserTag") data.push_back(event.Data.value_or(""));
    return data;
  };
  AttributionKit::Instance().ConversionDataReceived({{"campaign", "{tr}_rwd_zo_1"}});
  EXPECT_THAT(tags(), ElementsAre());
  AppsFlyerService::Instance().SendLogin();
  EXPECT_THAT(tags(), ElementsAre(R"({"is_rewarded":true,"campaign_name":"tr_rwd_zo_1"})"));
}

// The player's choice holds from the first event of each start on.
TEST(Attribution, NobodyHearsOfAPlayerWhoDoesNotWantIt) {
  const World place;
  const auto data = place.Folder() / "data";
  const auto isTold = [] {
    return std::pair{DeskCrashReporter::Instance().IsCollecting(), DeskAttributionKit::Instance().SharesWithPartners()};
  };
  {
    HeadlessGame game({.Level = 12, .Data = data});
    EXPECT_EQ(isTold(), std::pair(true, true));
    UserPropertiesDao::Instance().IsCcpaEnabled.Set(true);
    AnalyticsAPIService::Instance().TryUpdateThirdPartySharingState();
  }
  HeadlessGame game({.Data = data});
  EXPECT_EQ(isTold(), std::pair(false, false));
  EXPECT_TRUE(DeskCrashReporter::Instance().Reports().empty());
}
}  // namespace
}  // namespace game
