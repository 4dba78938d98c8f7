/*
 * Shows the new name, the price and the player's picture, and asks the server for the change when
 * the player agrees. Yes leads to TryPurchaseNicknameChange, which passes the name and the price
 * to UserService and ends the dialog when the answer comes. No goes back to ChangeNicknameDialog
 * with the same reason and callbacks, and the close button just leaves. The callbacks run only
 * after a request has been answered.
 */
#include "social/nickname/NicknameChangeConfirmDialog.h"

#include "backend/GameBackendService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "social/nickname/ChangeNicknameDialog.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileView.h"
#include "ui/dialogs/DialogService.h"
#include "ui/input/InputService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(NicknameChangeConfirmDialog);

static void ShowMessage(std::string_view term) {
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get(term));
}

void NicknameChangeConfirmDialog::Initialize(const std::string& nickname, const std::string& reason,
                                             const Callback<>& onSuccess, const Callback<>& onFail) {
  _onSuccess = onSuccess;
  _onFail = onFail;
  _text->SetText(FastLocalize::Get("confirm_nickname_text", nickname));
  _yesButton->SetText(ChangeNicknameDialog::WithPrice(FastLocalize::Get("confirm_nickname_yes")));
  ProfileAssetProvider::Instance()
      .GetBigProfileViewWithoutBadge(ProfileService::Instance().PlayerProfileViewModel(), *_player)
      .SetSortingData({SortingLayer::Dialog, 10});
  _yesButton->AssignAction({this, [this, nickname, reason] { TryPurchaseNicknameChange(nickname, reason); }});
  // The callbacks are handed on, so the caller still hears of a change that the player makes after
  // going back.
  _noButton->AssignAction({this, [this, reason] {
    ChangeNicknameDialog::Open(reason, _onSuccess, _onFail);
    Close();
  }});
  _closeButton->AssignAction({this, [this] { Close(); }});
}
bool NicknameChangeConfirmDialog::HasPrice() const {
  return !UserService::Instance().IsNicknameChangeFree();
}

// Without a server the player is told so and the dialog closes; with too few coins it closes
// without a message. The coins are compared again here because this dialog does not rely on the
// check made before it opened.
void NicknameChangeConfirmDialog::TryPurchaseNicknameChange(const std::string& nickname, const std::string& reason) {
  auto& user = UserService::Instance();
  const int price = user.GetNicknameChangeCost();  // before the answer raises it
  if (!GameBackendService::IsThereServer()) ShowMessage("need_connection_change_nickname");
  if (!GameBackendService::IsThereServer() || InventoryService::Instance().Coins() < price) return Close();
  _yesButton->ShowLoading(true);
  // Kept in a member, so that the hold lasts beyond this call while the answer is awaited.
  _inputHold = Scenes::Instance().ActiveInput()->HoldInput();
  // The caller is told first, so a dialog that it opens in its callback is already counted when
  // the message is considered. News of success is left out if a dialog is active, but a failure is
  // always shown. Both callbacks below keep a copy of this lambda, since the local one ends with
  // the function.
  const auto end = [this](const Callback<>& tellCaller, std::string_view message, bool isAlwaysShown) {
    tellCaller();
    Close();
    if (isAlwaysShown || !DialogService::Instance().IsAnyActiveDialog()) ShowMessage(message);
  };
  user.SetNickname(nickname, reason, {this, [this, end] { end(_onSuccess, "inform_change_nickname", false); }},
                   {this, [this, end] { end(_onFail, "need_connection_change_nickname", true); }}, price);
}
}  // namespace game
