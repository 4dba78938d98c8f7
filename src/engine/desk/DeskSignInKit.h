#pragma once
#include <utility>

#include "engine/device/SignInKit.h"

namespace engine {
// The player chooses who he is.
class DeskSignInKit final : public SignInKit, public Life {
 public:
  static DeskSignInKit& Instance() { return dynamic_cast<DeskSignInKit&>(SignInKit::Instance()); }

  void SignIn(const std::string& provider, Ended onEnded, const std::vector<AuthorizationScope>& scopes) override;
  void SignOut(const std::string& /*provider*/) override {}  // the next sign-in asks in any case
  // What the last sign-in has asked for.
  const std::vector<AuthorizationScope>& AskedFor() const { return _askedFor; }

  void GetCredentialState(const std::string& /*userId*/, GetCredentialCallback onAnswered) override {
    _onCredentialState = std::move(onAnswered);
  }
  // Answers in place of an iPhone.
  void NativeCallCredentialState(UserCredentialState state, const std::string& error) {
    std::exchange(_onCredentialState, {})(state, error);
  }

  void ActivateApp(const Activation& activation) override { _activation = activation; }
  const std::optional<Activation>& Activated() const { return _activation; }
  void LimitDataUse(bool isLimited) override { _limitsDataUse = isLimited; }
  bool LimitsDataUse() const { return _limitsDataUse; }

 private:
  std::vector<AuthorizationScope> _askedFor;
  std::optional<Activation> _activation;
  GetCredentialCallback _onCredentialState;
  bool _limitsDataUse = false;
};
}  // namespace engine
