#include <gtest/gtest.h>

#include "engine/desk/DeskDevice.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "foundation/app/Constants.h"
#include "foundation/app/FocusAwareStopwatch.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/app/RegionUtils.h"
#include "foundation/app/ResetUtils.h"
#include "system/DeviceUtils.h"
#include "tests/support/GameWorld.h"
#include "ui/dialogs/system/ReviewUtils.h"

namespace game {
namespace {
class TheApp : public testing::Test {
 protected:
  void Change(const std::function<void(Device::Facts&)>& change) {
    Device::Facts facts = Device::Instance().About();
    change(facts);
    Device::Instance().SetFacts(facts);
  }
  GameWorld world = GameWorld({ServiceScopeType::ApplicationScope, ServiceScopeType::UserDataScope});
};

TEST_F(TheApp, KnowsVersions) {
  EXPECT_LT(Version::Parse("1.60"), Version::Parse("1.60.0"));
  EXPECT_LT(Version::Parse("1.9.5"), Version::Parse("1.10"));
  EXPECT_EQ(Version::Parse("1.2.3.4")->ToString(), "1.2.3.4");
  for (const char* text : {"", "1", "1.", "1.2.x", "1.2.3.4.5", "-1.2", "1.2 ", "99999999999.1"})
    EXPECT_FALSE(Version::Parse(text)) << text;
  const std::pair<const char*, int> bundles[] = {
      {"1.13.2-beta", 13002}, {"3.4.5", 2004005}, {"0.9.1", 9001}, {"2.5", 1004999}};
  for (const auto& [text, number] : bundles) EXPECT_EQ(Constants::CalculateBundleVersion(text), number) << text;
}

TEST_F(TheApp, RemembersSmallThings) {
  auto& stored = Preferences::Instance();
  stored.SetInt("CountryRestricted", 2);
  EXPECT_FALSE(KeyPrefsUtils::IsCountryRestricted()) << "only 1 means yes";
  EXPECT_TRUE(KeyPrefsUtils::DidSyncAcceptVppa()) << "when nothing is known";
  stored.SetText("HelpshiftSegmentationTags", "no list");
  EXPECT_TRUE(KeyPrefsUtils::HelpshiftSegmentationTags().empty());
  KeyPrefsUtils::HelpshiftSegmentationTags.Set({"a", "b"});
  EXPECT_EQ(stored.Text("HelpshiftSegmentationTags"), R"(["a","b"])");
  KeyPrefsUtils::SetThirdPartySharingState(7, false);
  EXPECT_FALSE(KeyPrefsUtils::IsThirdPartySharingEnabled(7));
  EXPECT_TRUE(KeyPrefsUtils::IsThirdPartySharingEnabled(8));
  stored.SetText("UnintentionalQuit", "1");
  EXPECT_TRUE(KeyPrefsUtils::TryConsumeUnintentionalQuitFlag());
  EXPECT_FALSE(KeyPrefsUtils::TryConsumeUnintentionalQuitFlag());
}

TEST_F(TheApp, KnowsWhereItIs) {
  const std::pair<const char*, const char*> regions[] = {
      {"150", "DE"}, {"EU", "EU"}, {"USA", "US"}, {"", "UNKNOWN"}, {"tr", "tr"}};
  for (const auto& [country, region] : regions) {
    Change([&](auto& facts) { facts.Country = country; });
    EXPECT_EQ(Constants::RegionName(), region);
  }
  Change([](auto& facts) { facts.Language = "es"; });
  EXPECT_EQ(Constants::DeviceLanguage(), Language::Spanish);
  Change([](auto& facts) { facts.Language = "zh"; });
  EXPECT_EQ(Constants::DeviceLanguage(), Language::English);
  EXPECT_EQ(Constants::InitialTimeZoneInfo(), "+00:00");
  Clock::Instance().SetLocalOffset(-std::chrono::minutes(330));
  EXPECT_EQ(Constants::InitialTimeZoneInfo(), "-05:30");

  EXPECT_TRUE(RegionUtils::IsVppaMandatory("US"));
  EXPECT_FALSE(RegionUtils::IsVppaMandatory("CA"));
  Preferences::Instance().SetText("VppaCountriesIsoCodeList", R"(["CA"])");
  EXPECT_TRUE(RegionUtils::IsVppaMandatory("CA"));
}

TEST_F(TheApp, JudgesTheDevice) {
  using enum QualityLevel;
  struct Row {
    int Memory, Processors, Graphics;
    QualityLevel Quality;
  };
  for (const Row& row : {Row{8192, 8, 4000, QualityHigh},
                         {8192, 8, 3000, QualityMedium},
                         {8192, 8, 1999, QualityLow},
                         {8192, 4, 6000, QualityMedium},
                         {3500, 8, 6000, QualityLow},
                         {5000, 4, 1999, QualityLow}}) {
    Change([&](auto& facts) {
      facts.MemoryMegabytes = row.Memory;
      facts.Processors = row.Processors;
      facts.GraphicsMegabytes = row.Graphics;
    });
    EXPECT_EQ(DeviceUtils::GetDeviceEstimatedQuality(), row.Quality) << row.Memory << " " << row.Graphics;
  }
  EXPECT_EQ(MD5Utils::Md5Sum(""), "d41d8cd98f00b204e9800998ecf8427e");
}

TEST_F(TheApp, DrawsLessFinelyWhereNobodySeesIt) {
  auto& screen = Screen::Instance();
  const auto widthFrom = [&](int width) {
    screen.SetSize(width, 2400);
    screen.SetSafeArea({0, 100, float(width), 2200});
    DeviceUtils::DecreaseResolutionIfRequired();
    return screen.Width();
  };
  EXPECT_EQ(widthFrom(1080), 1080) << "on a desktop";
  Change([](auto& facts) { facts.HasFineScreen = true; });
  EXPECT_EQ(widthFrom(800), 800);
  EXPECT_EQ(widthFrom(900), 800);
  EXPECT_EQ(widthFrom(1080), 864);
  EXPECT_EQ(screen.Height(), 1920);
  EXPECT_EQ(screen.SafeArea().Y, 80);
}

TEST_F(TheApp, AsksForARatingAfterAFewLevels) {
  for (const int level : {21, 145, 245, 345, 1045}) EXPECT_TRUE(ReviewUtils::ShouldShowRateUsDialog(level)) << level;
  for (const int level : {20, 45, 350}) EXPECT_FALSE(ReviewUtils::ShouldShowRateUsDialog(level)) << level;
  DeskDevice::Instance().SetNetwork(Reachability::None);
  EXPECT_FALSE(ReviewUtils::ShouldShowRateUsDialog(21));
}

TEST_F(TheApp, MeasuresOnlyTheTimeInFront) {
  const FocusAwareStopwatch watch;
  world.Run(1);
  Engine::Instance().NotifyPause(true);
  world.Frame();
  const float before = watch.ElapsedSeconds();
  world.Run(5);
  EXPECT_EQ(watch.ElapsedSeconds(), before);
  Engine::Instance().NotifyPause(false);
  world.Run(1);
  EXPECT_NEAR(watch.ElapsedSeconds(), 2, 0.1);
}

TEST_F(TheApp, ForgetsThePlayerWhenItIsTold) {
  const auto folder = Engine::Instance().Options().Data;
  WriteFile(folder / "databases/user.db", "me");
  WriteFile(folder / "note.txt", "me");
  Preferences::Instance().SetText("name", "me");
  ResetUtils::WipeProgress();
  EXPECT_TRUE(std::filesystem::is_empty(folder));
  EXPECT_FALSE(Preferences::Instance().Has("name"));
  EXPECT_FALSE(world.Scopes.IsScopeActive(ServiceScopeType::ApplicationScope));
  EXPECT_TRUE(Engine::Instance().IsQuitting());
}
}  // namespace
}  // namespace game
