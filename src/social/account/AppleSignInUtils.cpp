#include "social/account/AppleSignInUtils.h"

#include "database/dao/UserPropertiesDao.h"
#include "engine/device/SignInKit.h"
#include "engine/files/Preferences.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"

namespace game {
static constexpr Version MinAppleSignInVersion{13, 0};
static constexpr auto CheckSignInWithAppleStateKey = "CheckSignInWithAppleState";

bool AppleSignInUtils::IsAppleSignInAvailable() {
  return Constants::IOSVersion() >= MinAppleSignInVersion;
}

void AppleSignInUtils::CheckSignInWithAppleState() {
  const std::string userId = UserPropertiesDao::Instance().AppleUserId();
  if (!IsAppleSignInAvailable() || userId.empty() || !Preferences::Instance().Has(CheckSignInWithAppleStateKey)) return;
  using enum SignInKit::UserCredentialState;
  SignInKit::Instance().GetCredentialState(userId, [](SignInKit::UserCredentialState state, const std::string& error) {
    if (!error.empty())
      return LogManager::LogError(LogTag::User, "Sign in with Apple: Get credential state fail. Error: {}", error);
    LogManager::LogInfo(LogTag::User, "Sign in with Apple: Get credential state success for. State: {}",
                        state == Revoked      ? "Revoked"
                        : state == Authorized ? "Authorized"
                                              : "NotFound");
    if (state == NotFound) RemoveSignInWithAppleObserver();
    if (state == Authorized) ObserveSignInWithAppleAccessRevocation();
    if (state == Revoked) OnSignInWithAppleAccessRevoke();
  });
}

void AppleSignInUtils::ObserveSignInWithAppleAccessRevocation() {
  SignInKit::Instance().AddAppleSignInAccessRevokeListener([] { OnSignInWithAppleAccessRevoke(); });
}
void AppleSignInUtils::RemoveSignInWithAppleObserver() {
  SignInKit::Instance().RemoveAppleSignInAccessRevokeListener();
  SetAppleSignInFlag(false);
}
void AppleSignInUtils::OnSignInWithAppleAccessRevoke() {
  LogManager::LogInfo(LogTag::User, "Sign in with Apple: Access revoked.");
  RemoveSignInWithAppleObserver();
}

void AppleSignInUtils::SetAppleSignInFlag(bool isSet) {
  auto& preferences = Preferences::Instance();
  if (isSet)
    preferences.SetInt(CheckSignInWithAppleStateKey, 1);
  else
    preferences.Delete(CheckSignInWithAppleStateKey);
  preferences.Save();
}
}  // namespace game
