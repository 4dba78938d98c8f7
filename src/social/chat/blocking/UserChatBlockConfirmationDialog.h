#pragma once
#include <cstdint>
#include <string>

#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class ButtonWithLoadingView;
class TypesetterTemplate;

// Asks the player to confirm that he wants to block or unblock somebody.
class UserChatBlockConfirmationDialog final : public DialogBase {
 public:
  enum class Type { Block, Unblock };
  // `onSuccess` follows once the server has agreed.
  static void Open(Type type, int64_t userId, const std::string& name, Callback<> onSuccess);
  void Initialize(Type type, int64_t userId, const std::string& name, Callback<> onSuccess);
  bool CloseByBackButton() override { return !_isWaiting && DialogBase::CloseByBackButton(); }

 private:
  void Send(Type type, int64_t userId);
  void OnAnswer(bool isDone);

  Callback<> _onSuccess;
  bool _isWaiting = false;
  Ref<ButtonWithLoadingView> _yesButton;
  Ref<ActionButton> _noButton, _quitButton;
  Ref<TypesetterTemplate> _titleText, _dialogText;
  FIELDS(DialogBase, _yesButton, _noButton, _quitButton, _titleText, _dialogText)
};
}  // namespace game
