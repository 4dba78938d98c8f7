#include "social/chat/blocking/UserChatBlockConfirmationDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "social/chat/blocking/UserChatBlockService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(UserChatBlockConfirmationDialog);

void UserChatBlockConfirmationDialog::Open(Type type, int64_t userId, const std::string& name, Callback<> onSuccess) {
  DialogService::Instance().OpenDialog<UserChatBlockConfirmationDialog>(
      "Dialogs/UserChatBlock/UserChatBlockConfirmationDialog", type, userId, name, std::move(onSuccess));
}
void UserChatBlockConfirmationDialog::Initialize(Type type, int64_t userId, const std::string& name,
                                                 Callback<> onSuccess) {
  _onSuccess = std::move(onSuccess);
  _titleText->SetText(FastLocalize::Get(type == Type::Block ? "block_title" : "unblock"));
  _dialogText->SetText(FastLocalize::Get(type == Type::Block ? "want_to_report_block" : "want_to_unblock", name));
  _yesButton->AssignAction({this, [this, type, userId] { Send(type, userId); }});
  for (const auto& button : {_noButton, _quitButton})
    button->AssignAction({this, [this] {
      if (!_isWaiting) Close();
    }});
}

void UserChatBlockConfirmationDialog::Send(Type type, int64_t userId) {
  _isWaiting = true;
  _yesButton->ShowLoading(true);
  auto& service = UserChatBlockService::Instance();
  const auto send = type == Type::Block ? &UserChatBlockService::SendBlockUserChatCommand
                                        : &UserChatBlockService::SendUnblockUserChatCommand;
  (service.*send)(userId, {this, [this] { OnAnswer(true); }}, {this, [this] { OnAnswer(false); }});
}
void UserChatBlockConfirmationDialog::OnAnswer(bool isDone) {
  _isWaiting = false;
  _yesButton->ShowLoading(false);
  Close();
  if (isDone)
    _onSuccess();
  else
    Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
}
}  // namespace game
