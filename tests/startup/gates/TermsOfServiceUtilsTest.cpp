#include "startup/gates/TermsOfServiceUtils.h"

#include <gtest/gtest.h>
#include <tosData.pb.h>

#include "database/dao/UserPropertiesDao.h"
#include "protocol/Messages.h"
#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
constexpr auto Json = R"({"german": {"header": "Neu", "body": "Lies das"},
  "english": {"header": "News", "body": "Read <tarvo-link=\"https://a.example\">this</tarvo-link>", "accept_button": "Yes"}})";

TEST(TermsOfServiceUtilsTest, SaysItInThePlayersLanguageOrInOurOwnWords) {
  World world({}, {.Content = {CONTENT_SOURCES}});
  EXPECT_EQ(TermsOfServiceUtils::GetAcceptTexts(Json).AcceptButton, "Yes");
  EXPECT_EQ(TermsOfServiceUtils::GetWarningTexts(Json).Title, "News");
  for (const auto* without : {R"({"english": {"body": "x"}})", R"({"english": {"body": "x", "accept_button": ""}})"})
    EXPECT_EQ(TermsOfServiceUtils::GetAcceptTexts(without).AcceptButton, "Accept") << without;
  for (const auto* broken : {"{}", "{\"english\": 5}", "[1]", "nonsense", ""}) {
    world.ExpectError("localiz");
    const auto own = TermsOfServiceUtils::GetAcceptTexts(broken);
    EXPECT_EQ(own.AcceptButton, "Accept") << broken;
    EXPECT_NE(own.Legal.find("\"https://gearloom.example/terms\""), own.Legal.npos) << "the page of the settings";
  }
}

TEST(TermsOfServiceUtilsTest, NewTermsComeBackUntilTheyAreAccepted) {
  HeadlessGame game({.Level = 2});
  auto& dialogs = DialogService::Instance();
  pb::TosData data;
  data.set_enabled(true);
  data.set_id(6);
  data.set_jsondata(Json);
  TermsOfServiceUtils::OnTOSAcceptDataReceived(data);
  game.Run(1);
  ASSERT_TRUE(dialogs.IsDialogWithTypeActive<TermsOfServiceAcceptDialog>());
  game.PressBack();
  EXPECT_TRUE(dialogs.IsAnyActiveDialog());
  EXPECT_EQ(UserPropertiesDao::Instance().LastTosAcceptId(), 0);
  game.Tap(*dialogs.CurrentDialog()->Object().Find("Content/Accept"));
  EXPECT_EQ(UserPropertiesDao::Instance().LastTosAcceptId(), 6);
  TermsOfServiceUtils::OnTOSAcceptDataReceived(data);
  game.Run(1);
  EXPECT_FALSE(dialogs.IsAnyActiveDialog());
}
}  // namespace
}  // namespace game
