#include "social/nickname/NicknameChangeConfirmDialog.h"

#include "backend/GameBackendService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "player/UserService.h"
#include "social/nickname/NicknamePurchase.h"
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
  _yesButton->AssignAction({this, [this, nickname, reason] { TryPurchaseNicknameChange(nickname, reason); }});
  _noButton->AssignAction({this, [this, reason] {
                             UserService::Instance().ShowChangeNicknameDialog(reason, _onSuccess, _onFail);
                             Close();
                           }});
  _closeButton->AssignAction({this, [this] { Close(); }});
}
bool NicknameChangeConfirmDialog::HasPrice() const {
  return !UserService::Instance().IsNicknameChangeFree();
}

void NicknameChangeConfirmDialog::TryPurchaseNicknameChange(const std::string& nickname, const std::string& reason) {
  if (!GameBackendService::IsThereServer()) {
    ShowMessage("need_connection_change_nickname");
    return Close();
  }
  _yesButton->ShowLoading(true);
  _inputHold = Scenes::Instance().ActiveInput()->HoldInput();
  const Callback<> onSuccess{this, [this] {
                               _onSuccess();
                               Close();
                               if (!DialogService::Instance().IsAnyActiveDialog())
                                 ShowMessage("inform_change_nickname");
                             }};
  const Callback<> onFail{this, [this] {
                            _onFail();
                            ShowMessage("need_connection_change_nickname");
                            Close();
                          }};
  if (!NicknamePurchase::TryStart(nickname, reason, onSuccess, onFail)) Close();
}
}  // namespace game
