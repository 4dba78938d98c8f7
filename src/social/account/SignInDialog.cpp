/*
 * Shows one button for each available provider and spreads the buttons evenly around their places
 * in the template. Initialize hides all three, and SetUp switches on those that UserLoginService
 * names, with sign-in or sign-out as their action.
 */
#include "social/account/SignInDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "social/account/SocialAnalytics.h"
#include "social/account/UserLoginService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(SignInDialog);

void SignInDialog::Open() {
  DialogService::Instance().OpenDialog<SignInDialog>("Dialogs/SignIn/SignInDialog");
}

void SignInDialog::Initialize() {
  constexpr float distance = 1.9f;
  _closeButton->AssignAction({this, [this] { Close(); }});
  _level->SetText(std::to_string(InventoryService::Instance().CurrentLevel()));
  using enum SocialAccountType;
  for (const auto& button : {_appleSignButton, _googleSignButton, _facebookSignButton})
    button->Object().SetActive(false);
  const auto providers = UserLoginService::Providers();
  // Three providers get the offsets 1.9, 0 and -1.9, two get 0.95 and -0.95, and a single one
  // stays in its place. The offset is added to the present position, so a second call would move
  // the buttons again.
  float height = distance * float(providers.size() - 1) / 2;
  for (const SocialAccountType account : providers) {
    auto& button = account == Apple ? *_appleSignButton : account == Google ? *_googleSignButton : *_facebookSignButton;
    const Vec3 place = button.Object().LocalPosition();
    button.Object().SetLocalPosition({place.x, place.y + height, place.z});
    height -= distance;
    SetUp(account, button);
  }
}
void SignInDialog::SetUp(SocialAccountType account, ButtonWithLoadingView& button) {
  // Read once and captured by the action, so that a tap does what the label says. SignOut takes no
  // account, because it ends the whole player's session.
  const bool isSignedIn = UserService::IsLoggedInTo(account);
  button.Object().SetActive(true);
  button.SetText(isSignedIn ? FastLocalize::Get("sign_out_account")
                            : FastLocalize::Get("sign_in_with", SocialAnalytics::NameOf(account)));
  button.AssignAction({this, [this, account, isSignedIn, &button] {
    Begin(button, [account, isSignedIn](const Callback<>& onEnded) {
      auto& login = UserLoginService::Instance();
      isSignedIn ? login.SignOut(onEnded) : login.SignIn(account, onEnded);
    });
  }});
}
}  // namespace game
