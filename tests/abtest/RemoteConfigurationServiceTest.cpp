#include "abtest/remoteconfig/RemoteConfigurationService.h"

#include <RemoteConfig/remoteConfigData.pb.h>
#include <gmock/gmock.h>

#include "database/dao/GeneralDao.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using testing::ElementsAre;

void Receive(const std::vector<std::pair<std::string, std::string>>& values) {
  pb::RemoteConfigData data;
  for (const auto& [key, value] : values) {
    auto& datum = *data.add_remoteconfigdatumlist();
    datum.set_key(key);
    datum.set_value(value);
  }
  RemoteConfigurationService::Instance().OnRemoteConfigurationReceived(data);
}

TEST(RemoteConfigurationServiceTest, ASwitchIsOnForAShareOfThePlayers) {
  const struct {
    const char* Rule;
    bool IsOn34, IsOn35;  // for players whose ids end in 34 and 35
  } cases[] = {{"1", true, true},           {"0", false, false},     {"2,0,35", true, false},
               {"2,100,0", false, false},   {"2,0,150", true, true}, {"2,0,-5", false, false},
               {" 2 , 0, 35 ", true, false}};
  for (const auto& [rule, isOn34, isOn35] : cases) {
    EXPECT_EQ(RemoteConfigurationService::IsOnFor(1234, rule, !isOn34), isOn34) << rule;
    EXPECT_EQ(RemoteConfigurationService::IsOnFor(1235, rule, !isOn35), isOn35) << rule;
  }
  for (const char* rule : {"", "3", "2,35", "2,0,all", "1,0,0,0"})
    for (const bool wasOn : {false, true}) EXPECT_EQ(RemoteConfigurationService::IsOnFor(1234, rule, wasOn), wasOn);
}

TEST(RemoteConfigurationServiceTest, WhatTheServerSaysHoldsUntilItSaysSomethingNew) {
  ServiceWorld world;
  auto& general = GeneralDao::Instance();
  Receive({{"ccpaEnabledIsoCodesList", R"(["US"])"},
           {"vppaCountriesIsoCodeListKey", R"(["US"])"},
           {"featureFlagUGC", " TRUE "},
           {"helpshiftSegmentTags", "payers, ,,testers,"},
           {"webStoreDistributionValue", "0"},
           {"webStoreDistributionValue", "1"}});
  EXPECT_THAT(general.CcpaEnabledIsoCodesList(), ElementsAre("US"));
  EXPECT_THAT(KeyPrefsUtils::HelpshiftSegmentationTags(), ElementsAre("payers", "testers"));
  EXPECT_TRUE(general.UGCEnabled());
  EXPECT_TRUE(KeyPrefsUtils::IsWebStoreEnabledByConfig());
  world.ExpectError("Failed to parse user generated content flag");
  world.ExpectError("Chat Disable Config Processor");
  Receive({{"featureFlagUGC", "perhaps"}, {"chatDisabledCountriesIsoCodeList", "FR"}});
  EXPECT_TRUE(general.UGCEnabled());
  EXPECT_TRUE(general.CcpaEnabledIsoCodesList().empty()) << "no list means no country";
  EXPECT_THAT(KeyPrefsUtils::VppaCountriesIsoCodeList(), ElementsAre("US")) << "but here it means no news";
}

TEST(RemoteConfigurationServiceTest, ARegionGoesBeforeItsCountry) {
  ServiceWorld world;
  const auto isOnIn = [](const LocationData& location) {
    GeneralDao::Instance().SetLocation(location);
    Receive(
        {{"ageApiDistributionValue_v2",
          R"({"categories": [{"key": "US", "value": "0"}, {"key": "USTX", "value": "1"}, {"key": "DEFAULT", "value": "1"}]})"}});
    return KeyPrefsUtils::IsAgeVerificationEnabledByConfig();
  };
  EXPECT_TRUE(isOnIn({"US", "TX"}));
  EXPECT_FALSE(isOnIn({"US", "CA"}));
  EXPECT_TRUE(isOnIn({"FR", ""}));
}

TEST(RemoteConfigurationServiceTest, NobodyChatsWhereItIsForbidden) {
  ServiceWorld world;
  Receive({{"chatDisabledCountriesIsoCodeList", R"(["FR"])"},
           {"chatDisabledCountriesIsoCodeWithSubCodeList", R"(["USTX"])"}});
  EXPECT_TRUE(GeneralPreferences::TeamChatEnabled()) << "nobody knows where he is";
  for (const auto& [place, chats] :
       {std::pair(LocationData{"FR", "A"}, false), {{"US", "TX"}, false}, {{"US", ""}, true}}) {
    GeneralDao::Instance().SetLocation(place);
    EXPECT_EQ(GeneralPreferences::TeamChatEnabled(), chats) << place.IsoCodeWithSubCode();
  }
}
}  // namespace
}  // namespace game
