#include "startup/gates/VersionUpdateUtils.h"

#include <gtest/gtest.h>
#include <updateVersions.pb.h>

#include "foundation/app/Version.h"
#include "protocol/Messages.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/UpdateDialogs.h"

namespace game {
namespace {
TEST(VersionUpdateUtilsTest, ComparesWholeVersionsAndIgnoresWhatItCannotRead) {
  World world;
  world.ExpectError("Unknown comparator: 7");
  const struct {
    const char* Version;
    int Comparator;
    bool IsRequired;
  } rules[] = {
      {"2.0.0", pb::LESS_THAN, true},
      {"1.9.9", pb::LESS_THAN, false},
      {"1.9.9", pb::EQUAL, true},
      {"2.0.0", pb::EQUAL, false},
      {"0.0.0", pb::LESS_THAN, false},
      {"1.20.0", pb::LESS_THAN, true},
      {"2.0", pb::LESS_THAN, false},
      {"2.0.x", pb::LESS_THAN, false},
      {"", pb::LESS_THAN, false},
      {"2.0.0.0", pb::EQUAL, false},
      {"2.0.0", 7, false},
  };
  for (const auto& [version, comparator, isRequired] : rules) {
    pb::UpdateVersion rule;
    rule.set_version(version);
    rule.set_comparator(pb::VersionComparator(comparator));
    EXPECT_EQ(VersionUpdateUtils::IsUpdateRequired(rule, Version{1, 9, 9}), isRequired) << version;
  }
}

struct UpdateTest : testing::Test {
  static pb::UpdateVersions Versions(const char* forced, const char* soft) {
    pb::UpdateVersions versions;
    versions.add_forcedupdateversions()->set_version(forced);
    versions.add_softupdateversions()->set_version(soft);
    versions.mutable_forcedupdateversions(0)->set_comparator(pb::LESS_THAN);
    versions.mutable_softupdateversions(0)->set_comparator(pb::LESS_THAN);
    return versions;
  }
  void ComeHome() {
    SceneManager::Instance().OpenMainScene();
    Game.RunUntilSceneIsOpen();
    Game.Run(1);
  }
  HeadlessGame Game{{.Level = 2}};
  DialogService& Dialogs = DialogService::Instance();
};

TEST_F(UpdateTest, ANewVersionIsOfferedOnceADay) {
  VersionUpdateUtils::SetVersions(Versions("0.0.0", "99.0.0"));
  EXPECT_FALSE(Dialogs.IsAnyActiveDialog());
  ComeHome();
  ASSERT_TRUE(Dialogs.IsDialogWithTypeActive<SoftUpdateDialog>());
  Game.PressBack();
  ComeHome();
  EXPECT_FALSE(Dialogs.IsAnyActiveDialog());
  Clock::Instance().SetUtc(Clock::Instance().UtcNow() + std::chrono::hours(24));
  ComeHome();
  EXPECT_TRUE(Dialogs.IsDialogWithTypeActive<SoftUpdateDialog>());
}

TEST_F(UpdateTest, AForcedOneStopsThePlayAtOnceAndAtEachStart) {
  VersionUpdateUtils::SetVersions(Versions("99.0.0", "99.0.0"));
  EXPECT_TRUE(Dialogs.IsDialogWithTypeActive<ForcedUpdateDialog>());
  ComeHome();
  EXPECT_TRUE(Dialogs.IsDialogWithTypeActive<ForcedUpdateDialog>());
  EXPECT_EQ(Dialogs.DialogCount(), 1);
}
}  // namespace
}  // namespace game
