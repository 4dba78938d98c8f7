#include "social/account/AccountDeletionDialogs.h"

#include "backend/GameBackendService.h"
#include "engine/Engine.h"
#include "engine/scene/ComponentClass.h"
#include "engine/texts/Texts.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "player/InventoryService.h"
#include "social/account/AccountDeletionService.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"
#include "ui/interactables/InputField.h"

namespace game {
COMPONENT(AccountDeletionInfoDialog);
COMPONENT(AccountDeletionConfirmDialog);
COMPONENT(AccountDeletionInProgressDialog);
using enum AccountDeletionStatus;

static void ShowMessage(std::string_view term, float height) {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(FastLocalize::Get(term),
                                                        {CameraService::Instance().CameraX(), height, 0});
}

void AccountDeletionInfoDialog::Open() {
  DialogService::Instance().OpenDialog<AccountDeletionInfoDialog>("Dialogs/AccountDeletion/AccountDeletionInfoDialog");
}
void AccountDeletionInfoDialog::Initialize() {
  const auto& inventory = InventoryService::Instance();
  _level->SetText(FastLocalize::Get("level") + " " + std::to_string(inventory.CurrentLevel()));
  _coins->SetText(LocalizationUtils::ToGroupedString(inventory.Coins()));
  if (!InventoryUserTypeHelper::Instance().UserTypePaid()) {
    _paidRow->SetActive(false);
    for (const auto& row : {_levelRow, _coinsRow})  // move them to the middle
      row->SetLocalPosition(row->LocalPosition() - Vec3(0, 0.85f, 0));
  }
  for (const auto& button : {_closeButton, _cancelButton}) button->AssignAction({this, [this] { Close(); }});
  _deleteButton->AssignAction({this, [this] {
    Close();
    AccountDeletionConfirmDialog::Open();
  }});
}

void AccountDeletionConfirmDialog::Open() {
  DialogService::Instance().OpenDialog<AccountDeletionConfirmDialog>(
      "Dialogs/AccountDeletion/AccountDeletionConfirmDialog");
}
void AccountDeletionConfirmDialog::Initialize() {
  _word->SetText(FastLocalize::Get("delete"));
  for (const auto& button : {_closeButton, _cancelButton}) button->AssignAction({this, [this] { Close(); }});
  _deleteButton->SetButtonActiveState(false);
  _typed = _inputField->OnTextChanged.Subscribe({this, [this] { _deleteButton->SetButtonActiveState(IsConfirmed()); }});
  _deleteView->AssignAction({this, [this] {
    if (IsConfirmed()) Request();
  }});
}
bool AccountDeletionConfirmDialog::IsConfirmed() const {
  const auto& texts = Texts::Instance();
  return texts.ToLower(_inputField->Text()) == texts.ToLower(FastLocalize::Get("delete"));
}
void AccountDeletionConfirmDialog::Request() {
  _isWaiting = true;
  SetInteractionsActive(false);
  _deleteView->ShowLoading(true);
  const auto requested = [this] {
    Close();
    AccountDeletionInProgressDialog::Open();
  };
  // The server may have received the request although no answer has come, so it is withdrawn.
  const auto failed = [this] {
    AccountDeletionService::Instance().TrySetAndSendAccountDeletionStatus(None, {}, {});
    Close();
    ShowMessage("internet_connection_required", -6.81f);
  };
  AccountDeletionService::Instance().TrySetAndSendAccountDeletionStatus(FreeWillDeletion, {this, requested},
                                                                        {this, failed});
}

void AccountDeletionInProgressDialog::Open() {
  DialogService::Instance().OpenDialog<AccountDeletionInProgressDialog>(
      "Dialogs/AccountDeletion/AccountDeletionInProgressDialog");
}
void AccountDeletionInProgressDialog::TryRegister() {
  const auto isDue = [] { return AccountDeletionService::Instance().HasDeletionRequestWithReason(FreeWillDeletion); };
  if (isDue())
    DialogFlowTask::Register(MainSceneFlowTaskOrder::AccountDeletionInProgress, Open, {.IsAvailable = isDue});
}
void AccountDeletionInProgressDialog::Initialize() {
  _cancelButton->AssignAction({this, [this] { CancelAccountDeletion(); }});
}
void AccountDeletionInProgressDialog::CancelAccountDeletion() {
  constexpr float below = -5.25f;
  if (!GameBackendService::IsThereServer()) return ShowMessage("internet_connection_required", below);
  _cancelButton->ShowLoading(true);
  const auto cancelled = [this] {
    Close();
    ShowMessage("account_deletion_cancel", -2.25f);
  };
  // The cancellation stays stored, and is sent until the server has received it.
  const auto failed = [this] {
    ShowMessage("internet_connection_required", below);
    _cancelButton->ShowLoading(false);
  };
  AccountDeletionService::Instance().TrySetAndSendAccountDeletionStatus(None, {this, cancelled}, {this, failed});
}
bool AccountDeletionInProgressDialog::CloseByBackButton() {
  Engine::Instance().Quit();
  return true;
}
}  // namespace game
