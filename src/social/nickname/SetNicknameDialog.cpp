/*
 * Opens a dialog for a player without a nickname and sends the name he entered to the server.
 * Initialize wraps the caller's callbacks so that either answer also closes the dialog, and passes
 * the wrapped ones to NicknameDialog. The continue button then leaves the work to UserService,
 * which gets the callbacks for both answers.
 */
#include "social/nickname/SetNicknameDialog.h"

#include "backend/GameBackendService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "player/UserService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/input/InputService.h"
#include "ui/interactables/ButtonWithLoadingView.h"
#include "ui/interactables/InputField.h"

namespace game {
COMPONENT(SetNicknameDialog);

void SetNicknameDialog::TryOpen(const std::string& triggerReason, const Callback<>& onHasNickname, Callback<> onSuccess,
                                Callback<> onFail) {
  // Only onHasNickname runs here. The other two callbacks are dropped, as nothing was asked.
  if (UserService::Instance().HasNickname()) return onHasNickname();
  Open(triggerReason, std::move(onSuccess), std::move(onFail));
}
void SetNicknameDialog::Open(const std::string& triggerReason, Callback<> onSuccess, Callback<> onFail) {
  DialogService::Instance().OpenDialog<SetNicknameDialog>("UI/MainScene/Nickname/SetNicknameDialog", triggerReason,
                                                          std::move(onSuccess), std::move(onFail));
}

void SetNicknameDialog::Initialize(const std::string& triggerReason, const Callback<>& onSuccess,
                                   const Callback<>& onFail) {
  // The callbacks are captured by copy, because the parameters are references and the answer can
  // come after this method has returned.
  const auto succeeded = [this, onSuccess] {
    onSuccess();
    Close();
  };
  const auto failed = [this, onFail] {
    onFail();
    ShowMessage("internet_connection_required");
    Close();
  };
  NicknameDialog::Initialize(triggerReason, {this, succeeded}, {this, failed});
}

void SetNicknameDialog::OnContinueButtonClick(const std::string& nickname) {
  ContinueButton().ShowLoading(true);
  // Kept in a member, the hold outlives this method and covers the wait for the server.
  _inputHold = Scenes::Instance().ActiveInput()->HoldInput();
  if (GameBackendService::IsThereServer())
    return UserService::Instance().SetNickname(nickname, _triggerReason, _onNicknameSetSuccess, _onNicknameSetFail);
  ShowMessage("internet_connection_required");
  Close();
}
}  // namespace game
