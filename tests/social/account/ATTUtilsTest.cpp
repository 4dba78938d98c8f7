#include "social/account/ATTUtils.h"

#include <gmock/gmock.h>

#include "engine/desk/DeskAnalyticsLibrary.h"
#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/system/AcceptDialog.h"

namespace game {
namespace {
TEST(ATTUtilsTest, AnIPhoneAsksBeforeTheGameBeginsAndEachAnswerIsReportedOnce) {
  HeadlessGame game({.Level = 2, .HasConsent = false});
  game.Run(1);
  DeskDevice& device = DeskDevice::Instance();
  Device::Facts facts = device.About();
  facts.System = "iOS 14.5";
  device.SetFacts(facts);
  device.SetTrackingAuthorizationStatus(ATTAuthorizationStatus::NotDetermined);
  game.Tap(*game.Root().GetInTree<AcceptDialog>()->Object().Find("Accept"));
  game.RunUntilSceneIsOpen();

  device.SetTrackingAuthorizationStatus(ATTAuthorizationStatus::Denied);
  for (int twice = 0; twice < 2; ++twice) ATTUtils::TrySendATTStatusEvent();
  game.Run(0.1);
  std::vector<std::string> told;
  for (const auto& event : DeskAnalyticsLibrary::Instance().Events())
    if (event.Name == "ATTStatus") told.push_back(*event.Text1 + " " + *event.Text2);
  EXPECT_THAT(told, testing::ElementsAre("3 0", "2 1"));
}
}  // namespace
}  // namespace game
