#pragma once
#include "player/SocialAccountType.h"
#include "social/account/AccountDialogs.h"

namespace game {
class TypesetterTemplate;

// Has a button for each provider with which the player can sign in. If he has done so, the button signs him out.
class SignInDialog final : public AccountDialog {
 public:
  static void Open();
  void Initialize();

 private:
  void SetUp(SocialAccountType account, ButtonWithLoadingView& button);

  Ref<ActionButton> _closeButton;
  Ref<ButtonWithLoadingView> _appleSignButton, _googleSignButton, _facebookSignButton;
  Ref<TypesetterTemplate> _level;
  FIELDS(AccountDialog, _closeButton, _appleSignButton, _googleSignButton, _facebookSignButton, _level)
};
}  // namespace game
