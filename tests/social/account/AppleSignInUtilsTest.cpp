#include "social/account/AppleSignInUtils.h"

#include <gtest/gtest.h>

#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskSignInKit.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using enum SignInKit::UserCredentialState;

struct AppleAnswer {
  const char* Name;
  const char* System;
  SignInKit::UserCredentialState State;
  const char* Error = "";
  bool AsksAgain = false;                 // at the next start
  bool AsksAgainAfterRevocation = false;  // the player takes the access back while the game runs
};
class AppleSignInTest : public testing::TestWithParam<AppleAnswer> {};

TEST_P(AppleSignInTest, AsksUntilTheAccessIsGone) {
  const AppleAnswer& answer = GetParam();
  ServiceWorld world;
  Device::Facts facts = Device::Instance().About();
  facts.System = answer.System;
  Device::Instance().SetFacts(facts);
  UserPropertiesDao::Instance().AppleUserId.Set("ada");
  AppleSignInUtils::SetAppleSignInFlag(true);
  if (*answer.Error) world.ExpectError("Get credential state fail. Error: no network");
  const auto asksAgain = [] { return Preferences::Instance().Has("CheckSignInWithAppleState"); };

  AppleSignInUtils::CheckSignInWithAppleState();
  DeskSignInKit::Instance().NativeCallCredentialState(answer.State, answer.Error);
  EXPECT_EQ(asksAgain(), answer.AsksAgain);
  SignInKit::Instance().NativeCallAppleIdAccessRevoked();
  EXPECT_EQ(asksAgain(), answer.AsksAgainAfterRevocation);
}
INSTANTIATE_TEST_SUITE_P(Phones, AppleSignInTest,
                         testing::Values(AppleAnswer{"Authorized", "iOS 13.0", Authorized, "", true, false},
                                         AppleAnswer{"Revoked", "iOS 17.1.2", Revoked},
                                         AppleAnswer{"NotFound", "iOS 13.0", NotFound},
                                         AppleAnswer{"WithoutNetwork", "iOS 13.0", Revoked, "no network", true, true},
                                         AppleAnswer{"TooOld", "iOS 12.4", Revoked, "", true, true},
                                         AppleAnswer{"NoIPhone", "Linux 6.1", Revoked, "", true, true}),
                         [](const auto& info) { return info.param.Name; });
}  // namespace
}  // namespace game
