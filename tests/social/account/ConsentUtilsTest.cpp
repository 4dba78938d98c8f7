#include "social/account/ConsentUtils.h"

#include <gmock/gmock.h>

#include "engine/files/Preferences.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/system/AcceptDialog.h"

namespace game {
namespace {
using testing::ElementsAre;

// The first start, from the splash screen to the first scene.
TEST(ConsentUtilsTest, NothingBeginsBeforeThePlayerHasAccepted) {
  HeadlessGame game({.Level = 2, .HasConsent = false});
  game.Run(5);
  EXPECT_FALSE(SceneManager::Instance().ActiveScene());
  auto* dialog = game.Root().GetInTree<AcceptDialog>();
  ASSERT_TRUE(dialog);
  game.PressBack();
  SceneObject& text = *dialog->Object().Find("Text");
  ASSERT_GE(text.Children().size(), 2u) << "one for each link";
  game.Tap(*text.Children()[0]);
  EXPECT_THAT(game.Links(), ElementsAre("https://gearloom.example/terms"));
  EXPECT_EQ(Preferences::Instance().Int("ConsentTermsClickCount"), 1);

  game.Tap(*dialog->Object().Find("Accept"));
  game.RunUntilSceneIsOpen();
  EXPECT_FALSE(ConsentUtils::NeedConsent());
  EXPECT_TRUE(KeyPrefsUtils::ConsentTimestamp.IsSet());
}

TEST(ConsentUtilsTest, NewTermsAndNewAccountsAreAskedAgain) {
  World world;
  ConsentUtils::OnConsentAccepted();
  EXPECT_FALSE(ConsentUtils::NeedConsent());
  Preferences::Instance().SetText("LastConsentPopupShownVersion", "0.0.0");
  EXPECT_TRUE(ConsentUtils::NeedConsent());
  EXPECT_FALSE(KeyPrefsUtils::ConsentTimestamp.IsSet());
  ConsentUtils::OnConsentAccepted();
  ConsentUtils::ClearConsentData();
  EXPECT_TRUE(ConsentUtils::NeedConsent());
}
}  // namespace
}  // namespace game
