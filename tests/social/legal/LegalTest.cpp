// What the law asks for, and where.
#include <Legal/getCcpaEnableStateResponseMessage.pb.h>
#include <gtest/gtest.h>

#include "backend/GameBackendService.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/SystemSheet.h"
#include "engine/scene/RectFrame.h"
#include "engine/text/TextRenderer.h"
#include "engine/texts/Texts.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "player/PlayerChange.h"
#include "social/account/AccountDeletionService.h"
#include "social/legal/AgeRestrictionDialog.h"
#include "social/legal/AgeVerificationService.h"
#include "social/legal/CcpaDialog.h"
#include "social/legal/LegalOperationsService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "tools/live/GameServer.h"
#include "ui/dialogs/system/AcceptDialog.h"

namespace game {
namespace {
TEST(LegalTest, VideosAreAskedAboutOnceForEachPlayer) {
  HeadlessGame game({.Level = 2});
  PlayerChange::SignOut();
  ScopeManager::Instance().WaitAndRestart();
  const auto question = [&] { return game.Root().GetInTree<AcceptDialog>(); };
  game.RunUntil(question);
  game.Run(5);
  EXPECT_FALSE(SceneManager::Instance().ActiveScene());
  const std::string text = question()->Object().Find("Text")->Get<TextRenderer>()->Text();
  EXPECT_NE(text.find("With “Accept”"), std::string::npos) << "there is no other answer: " << text;
  game.Tap(*question()->Object().Find("Accept"));
  game.RunUntilSceneIsOpen();
  EXPECT_TRUE(KeyPrefsUtils::DidAcceptVppa());
  EXPECT_FALSE(KeyPrefsUtils::DidSyncAcceptVppa()) << "the server has yet to hear it";
}

TEST(LegalTest, TheRightToForbidSalesHoldsInItsPlaces) {
  HeadlessGame game({.Level = 2});
  auto& general = GeneralDao::Instance();
  EXPECT_FALSE(LegalOperationsService::ShouldShowCcpaSettings()) << "nobody knows where he is";
  general.CcpaEnabledIsoCodesList.Set({"BR"});
  general.CcpaEnabledIsoWithSubCodesList.Set({"USCA"});
  for (const auto& [country, region, isShown] :
       {std::tuple("US", "CA", true), {"US", "TX", false}, {"BR", "SP", true}, {"CA", "", false}}) {
    general.SetLocation(LocationData{country, region});
    EXPECT_EQ(LegalOperationsService::ShouldShowCcpaSettings(), isShown) << country << region;
  }
}

TEST(LegalTest, AnOldAnswerDoesNotTakeBackANewChoice) {
  GameServer server;
  HeadlessGame game({.Level = 2, .Files = server.Settings()});
  const auto isForbidden = [] { return LegalOperationsService::IsCcpaEnabled(); };
  EXPECT_FALSE(isForbidden());
  CcpaDialog::Open();
  game.TapInDialog("Content/Area/Rows/Choice/Toggle");
  game.TapInDialog("Content/Save");
  game.RunUntil([] { return !HeadlessGame::TopDialog<CcpaDialog>(); });
  EXPECT_TRUE(isForbidden());

  // The server has taken the next one, but its answer is lost.
  server.Next({.Status = 0}, 1, pb::SYNC_CCPA_ENABLE_STATE_MSG);
  CcpaDialog::Open();
  game.TapInDialog("Content/Area/Rows/Choice/Toggle");
  game.TapInDialog("Content/Save");
  game.RunUntil([] { return !HeadlessGame::TopDialog<CcpaDialog>(); });
  EXPECT_TRUE(isForbidden());
  server.Reply(pb::GET_CCPA_ENABLE_STATE_MSG, pb::GetCcpaEnableStateResponseMessage());
  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  game.Run(1);
  EXPECT_FALSE(isForbidden()) << "home asks again";
}

TEST(LegalTest, ThePrivacyDialogIsAsTallAsItsWords) {
  HeadlessGame game({.Level = 2});
  for (const Language language : {Language::German, Language::Japanese}) {
    Texts::Instance().SetCurrent(language);
    CcpaDialog::Open();
    game.Run(1);
    SceneObject& dialog = HeadlessGame::TopDialog<CcpaDialog>()->Object();
    const auto edge = [&dialog](const char* path, float side) {
      SceneObject& object = *dialog.Find(path);
      return object.Position().y + side * object.Get<RectFrame>()->Size().y / 2;
    };
    const float words = edge("Content/Area/Rows/Text2", -1), save = edge("Content/Save", 1);
    EXPECT_GT(words, save);
    EXPECT_LT(words, save + 0.8f) << "a hole above the button";
    EXPECT_GT(edge("Content/Save", -1), edge("Content/Panel", -1));
    DialogService::Instance().CloseAllDialogsSilent();
  }
}

TEST(LegalTest, OnlyAnAgeThatThePhoneHasSaidBarsTheWay) {
  using enum AgeVerificationState;
  const struct {
    const char* Text;
    AgeVerificationState State;
  } rows[] = {{"SUCCESS:0:18:", Verified},
              {"SUCCESS:0::", Verified},
              {"SUCCESS:5:13:15", Restricted},
              {"SUCCESS:5:17:18", Restricted},
              {"SUCCESS:5::", Unknown},
              {"SUCCESS:4::", Unknown},
              {"SUCCESS:5:-7:", Unknown},
              {"SUCCESS:9:18:20", Unknown},
              {"SUCCESS", Unknown},
              {"FAILED_WITH_CODE:-3:x", Unknown},
              {"what?", Unknown}};
  GameServer server;
  HeadlessGame game({.Level = 2, .Files = server.Settings()});
  game.IgnoreErrors();  // what cannot be read is told in the log
  KeyPrefsUtils::IsAgeVerificationEnabledByConfig.Set(true);
  const auto& deletion = AccountDeletionService::Instance();
  for (const auto& [text, state] : rows) {
    UserPropertiesDao::Instance().VerificationState.Set(0);
    AgeVerificationService::Instance().OnAgeDataReceived(ReadAndroidAgeData(text));
    game.Run(0.5);
    EXPECT_EQ(int(AgeVerificationService::VerificationState()), int(state)) << text;
    EXPECT_EQ(deletion.HasDeletionRequestWithReason(AccountDeletionStatus::AgeAPIDeletion), state == Restricted)
        << text;
  }
  AccountDeletionService::Instance().TrySetAndSendAccountDeletionStatus(AccountDeletionStatus::FreeWillDeletion, {},
                                                                        {});
  AgeVerificationService::Instance().OnAgeDataReceived(ReadAndroidAgeData("SUCCESS:5:13:15"));
  EXPECT_TRUE(deletion.HasDeletionRequestWithReason(AccountDeletionStatus::FreeWillDeletion)) << "his own wish stays";
  EXPECT_EQ(ReadIosAgeData("SUCCESS:17:18:selfDeclared").Lower, 17);
  EXPECT_TRUE(ReadIosAgeData("NOT_AVAILABLE:no").IsRetryPointless);
}

TEST(LegalTest, WhoIsTooYoungWaitsUntilTheServerKnowsBetter) {
  GameServer server;
  HeadlessGame game({.Level = 2, .Files = server.Settings()});
  KeyPrefsUtils::IsAgeVerificationEnabledByConfig.Set(true);
  for (int i = 0; i < 5; ++i) SystemSheet::Instance().Next(1);  // 15, as often as he is asked
  const auto dialog = [] { return HeadlessGame::TopDialog<AgeRestrictionDialog>(); };
  SceneManager::Instance().OpenMainScene();
  game.RunUntil(dialog);
  game.PressBack();
  game.Run(1);
  EXPECT_TRUE(dialog());

  KeyPrefsUtils::IsAgeVerificationEnabledByConfig.Set(false);
  GameBackendService::Instance().Ping();
  game.RunUntil([&] { return !dialog(); });
  EXPECT_TRUE(AccountDeletionService::Instance().HasDeletionRequestWithReason(AccountDeletionStatus::None));
}
}  // namespace
}  // namespace game
