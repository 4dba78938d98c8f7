#pragma once
#include "engine/core/Event.h"
#include "foundation/containers/LockCounter.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class ButtonWithLoadingView;
class DeactivatableActionButton;
class InputField;
class TypesetterTemplate;

// Shows what the player would lose with his account.
class AccountDeletionInfoDialog final : public DialogBase {
 public:
  static void Open();
  void Initialize();

 private:
  Ref<ActionButton> _closeButton, _cancelButton, _deleteButton;
  Ref<TypesetterTemplate> _level, _coins;
  Ref<SceneObject> _levelRow, _coinsRow, _paidRow;
  FIELDS(DialogBase, _closeButton, _cancelButton, _deleteButton, _level, _coins, _levelRow, _coinsRow, _paidRow)
};

// The player must type a word to confirm that his account is to be deleted.
class AccountDeletionConfirmDialog final : public DialogBase {
 public:
  static void Open();
  void Initialize();
  bool CloseByBackButton() override { return !_isWaiting && DialogBase::CloseByBackButton(); }

 private:
  bool IsConfirmed() const;
  void Request();

  Ref<ActionButton> _closeButton, _cancelButton;
  Ref<DeactivatableActionButton> _deleteButton;
  Ref<ButtonWithLoadingView> _deleteView;  // belongs to _deleteButton
  Ref<InputField> _inputField;
  Ref<TypesetterTemplate> _word;
  bool _isWaiting = false;
  Subscription _typed;
  FIELDS(DialogBase, _closeButton, _cancelButton, _deleteButton, _deleteView, _inputField, _word)
};

// Blocks the game while the account is due to be deleted. The player can cancel the deletion, or leave the game.
class AccountDeletionInProgressDialog final : public DialogBase {
 public:
  static void Open();
  // Called when the home screen opens. Shows the dialog if the player has asked for the deletion.
  static void TryRegister();
  void Initialize();
  bool CloseByBackButton() override;

 private:
  void CancelAccountDeletion();
  Ref<ButtonWithLoadingView> _cancelButton;
  FIELDS(DialogBase, _cancelButton)
};
}  // namespace game
