#include <AbAndSegment/segmentationResult.pb.h>
#include <gmock/gmock.h>

#include "abtest/SegmentationService.h"
#include "abtest/services/AdAbService.h"
#include "ads/AdService.h"
#include "ads/InterstitialAdController.h"
#include "analytics/attribution/CampaignTag.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskAdMediation.h"
#include "engine/device/Device.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "player/InventoryService.h"
#include "player/InventoryUserTypeHelper.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using testing::ElementsAre;

void LiveIn(const std::string& country) {
  auto facts = Device::Instance().About();
  facts.Country = country;
  Device::Instance().SetFacts(facts);
}
struct AdWorld : ServiceWorld {
  AdWorld() : ServiceWorld({{"Settings/Ads.json", R"({"Key": "desk", "Unit": "desk"})"}}) {
    google::protobuf::RepeatedPtrField<pb::SegmentationResult> segments;
    segments.Add()->set_name("zo_ad_eligible");
    SegmentationService::Instance().OnSegmentationListReceived(segments);
  }
};

TEST(AdRules, SayWhoGetsAds) {
  const auto noAds = [] { InventoryUserTypeHelper::Instance().SetNoAdsPurchased(true); };
  const auto paid = [] { InventoryUserTypeHelper::Instance().SetUserTypePaid(true); };
  const auto test = [] { AdAbService::Instance().Initialize("off"); };
  const auto korean = [] { LiveIn("KR"); };
  const auto koreanOfAge = [] {
    LiveIn("KR");
    KeyPrefsUtils::AgeVerification.Set(2);
  };
  const auto deleted = [] {
    InventoryUserTypeHelper::Instance().SetAccountDeletionStatus(AccountDeletionStatus::AgeAPIDeletion);
  };
  const auto restricted = [] { GeneralDao::Instance().SetLocation(LocationData{"XX", ""}); };
  const auto nothing = [] {};
  constexpr auto on = R"({"adData": {"adEnabled": true}, "restrictedCountries": ["XX"]})";
  constexpr auto notForPayers = R"({"adData": {"adEnabled": true, "disableAdsForPayer": true}})";
  const struct {
    const char *Name, *Configuration;
    std::function<void()> Happens;
    bool GetsAds;
  } cases[] = {{"everybody", on, nothing, true},
               {"nobody said so", "", nothing, false},
               {"of a wrong shape", R"({"adData": []})", nothing, false},
               {"no JSON", "<html>", nothing, false},
               {"has bought them off", on, noAds, false},
               {"pays", notForPayers, paid, false},
               {"pays, and that does not matter", on, paid, true},
               {"takes part in a test without ads", on, test, false},
               {"may be a child", on, korean, false},
               {"is none", on, koreanOfAge, true},
               {"is one", on, deleted, false},
               {"in a country without ads", on, restricted, false}};
  for (const auto& [name, configuration, happens, getsAds] : cases) {
    AdWorld world;
    KeyPrefsUtils::AdConfig.Set(configuration);
    happens();
    auto& ads = AdService::Instance();
    ads.Initialize();
    world.Run(0.1);
    EXPECT_EQ(ads.CanShowAdForUser(), getsAds) << name;
    EXPECT_EQ(ServerJson::Parse(ads.GetDebugInfo().Text())["LoadState"].Text(), getsAds ? "Loading" : "NotInitialized")
        << name;
  }
}

TEST(AdRules, HearOfAnObjectionAtOnce) {
  const struct {
    const char *Phone, *Server;
    bool Objects, ServerObjects;
    std::optional<bool> Consent;
    bool DoNotSell;
  } cases[] = {{"US", "US", false, false, {}, false},
               {"DE", "US", false, false, false, false},
               {"US", "FR", false, false, false, false},
               {"US", "US", true, false, false, true},
               {"US", "US", false, true, false, true}};
  AdWorld world;
  for (const auto& is : cases) {
    LiveIn(is.Phone);
    GeneralDao::Instance().SetLocation(LocationData{is.Server, ""});
    UserPropertiesDao::Instance().IsCcpaEnabled.Set(is.Objects);
    UserPropertiesDao::Instance().IsThirdPartySharingDisabledByBackend.Set(is.ServerObjects);
    AdService::TellPrivacy();
    const auto& told = DeskAdMediation::Instance().ToldPrivacy();
    EXPECT_EQ(told.Consent, is.Consent) << is.Phone << is.Server << is.Objects;
    EXPECT_EQ(told.DoNotSell, is.DoNotSell) << is.Phone << is.Server << is.Objects;
  }
}

TEST(AdRules, LetEnoughBePlayedBetweenTwoAds) {
  AdWorld world;
  InventoryService::Instance().SetCurrentLevel(20);
  InterstitialAdController ads({"ad", "desk"});
  const auto may = [&](const char* pacing) { return ads.CanShowAd(AdData(ServerJson::Parse(pacing))); };
  EXPECT_TRUE(may("{}"));
  EXPECT_FALSE(may(R"({"firstInterstitialLevel": 21})"));
  EXPECT_FALSE(may(R"({"sessionStartCooldown": 1.0})"));
  EXPECT_FALSE(may(R"({"firstAdCooldown": 1.0})"));
  EXPECT_TRUE(may(R"({"adIntervalCooldown": 2.0})")) << "there was no ad yet";

  constexpr auto wins = R"({"frequencyWin": 2})", tries = R"({"frequencyTry": 2})",
                 pause = R"({"adIntervalCooldown": 2.0})";
  ads.OnLevelStart();
  ads.OnLevelWon(3);
  ads.OnLevelStart();
  EXPECT_TRUE(may(tries));
  EXPECT_FALSE(may(wins)) << "one of them was lost";
  for (const char* odd : {R"({"frequencyWin": 2.0})", R"({"frequencyWin": 3000000000})", R"({"frequencyWin": "2"})",
                          R"({"sessionStartCooldown": "1"})"})
    EXPECT_FALSE(may(odd)) << odd;
  ads.OnLevelWon(1);
  EXPECT_TRUE(may(wins));

  DeskAdMediation::Instance().SetCourses({{.Opens = false}});
  ads.StartLoadNewInterstitialAdFlow();
  world.RunUntil([&] { return ads.Ad(); });
  ads.ShowAd({});
  EXPECT_FALSE(may(wins));
  EXPECT_FALSE(may(tries));
  world.Run(1);
  EXPECT_FALSE(may(pause));
  world.SetTime(ServiceWorld::Start - 100'000);
  world.Run(120);
  EXPECT_TRUE(may(pause)) << "whatever the device's clock says";
}

TEST(AdRules, AskForMoreThanTheLastAdHasBrought) {
  AdWorld world;
  UserPropertiesDao::Instance().LastLoadedAdEcpm.Set(2);
  auto& library = DeskAdMediation::Instance();
  library.SetCourses({{.Loads = false, .LoadSeconds = 0}});
  InterstitialAdController ads({"ad", "desk"});
  ads.SetConfig(AdRequestConfig{{{3, 2}, {1.5f, 3}}});
  std::vector<std::string> asked;
  std::vector<int> waits;
  double last = 0;
  const auto listening = library.LoadFailed.Subscribe({&world.Root(), [&](const AdMediation::Failure&) {
    const double now = Clock::Instance().RealTime();
    if (!asked.empty()) waits.push_back(int(std::lround(now - last)));
    last = now;
    const auto& floor = library.Parameters().back();
    asked.push_back(floor.Value.value_or("any"));
  }});
  ads.StartLoadNewInterstitialAdFlow();
  world.Run(120);
  EXPECT_THAT(asked, ElementsAre("6.00", "6.00", "3.00", "3.00", "3.00", "any", "any", "any", "any", "any", "any",
                                 "any", "any"));
  EXPECT_THAT(waits, ElementsAre(3, 3, 3, 3, 3, 3, 3, 5, 8, 10, 10, 10));

  library.SetCourses({});
  ads.StartLoadNewInterstitialAdFlow();
  world.RunUntil([&] { return ads.Ad(); });
  EXPECT_EQ(ads.Ad()->StepData.StepIncreaseCoefficient, 3);
  EXPECT_EQ(UserPropertiesDao::Instance().LastLoadedAdEcpm(), 4) << "of a dollar for 250";
}

TEST(AdRules, KeepAnAdThatComesLate) {
  AdWorld world;
  auto& library = DeskAdMediation::Instance();
  library.SetCourses({{.LoadSeconds = 61}});
  InterstitialAdController ads({"ad", "desk"});
  int loaded = 0;
  const auto listening = library.Loaded.Subscribe({&world.Root(), [&](const AdMediation::Ad&) { ++loaded; }});
  ads.StartLoadNewInterstitialAdFlow();
  world.Run(200);
  EXPECT_EQ(loaded, 1) << "nobody needs a second one";
}

TEST(AdRules, NameTheCampaignsThatBringPlayersForAds) {
  AdWorld world;
  const auto tags = [](const std::string& campaign) {
    std::vector<std::string> keys;
    for (const CampaignTag& tag : Listed<CampaignTag>::All())
      if (tag.Holds(campaign)) keys.push_back(tag.Key);
    return keys;
  };
  EXPECT_THAT(tags("spring_adel_adexp"), ElementsAre("is_ad_eligible", "is_rwd_adexp"));
  KeyPrefsUtils::AdConfig.Set(R"({"adEligibleKeywords": ["summer"]})");
  EXPECT_THAT(tags("spring_adel"), ElementsAre());
  EXPECT_THAT(tags("summer"), ElementsAre("is_ad_eligible"));
}
}  // namespace
}  // namespace game
