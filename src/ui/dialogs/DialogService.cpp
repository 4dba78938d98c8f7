#include "ui/dialogs/DialogService.h"

#include <algorithm>

#include "foundation/logging/LogManager.h"
#include "player/DelayedRewardService.h"
#include "system/CameraService.h"
#include "ui/counters/DialogCoinPanel.h"
#include "ui/dialogs/DialogContainer.h"
#include "ui/dialogs/ModalBackdropController.h"
#include "ui/dialogs/ModalBackdropService.h"

namespace game {
namespace {
constexpr int CoinPanelRendererCount = 25;       // the coin panel takes the last orders of the top dialog's band
constexpr float OverlayAlphaCoefficient = 0.2f;  // dims less with each overlay on top of others

int OrderOf(const DialogBase& dialog) {
  return dialog.DialogSortingOrder() * DialogService::DialogMaxRendererCount;
}
}  // namespace

DialogService::DialogService() {
  auto& camera = CameraService::Instance();
  _dialogContainer = &Instantiate<game::DialogContainer>("Dialogs/DialogContainer", &camera.Container());
  _dialogContainer->Object().SetLocalPosition({0, 0, ModalBackdropService::Depth});
  _screenChanged = camera.KeepPlaced({this, [this] { _dialogContainer->Resize(); }});
  _dialogContainer->CoinPanel().Initialize();
}
SceneObject& DialogService::DialogContainer() const {
  return _dialogContainer->Object();
}
void DialogService::Destroy() {
  CloseAllDialogsSilent();
  if (_dialogContainer) _dialogContainer->Object().Destroy();
}

void DialogService::Discard(DialogBase& dialog) {
  std::erase(_dialogs, &dialog);
  dialog.Object().Destroy();
}

void DialogService::ShowDialog(DialogBase& dialog, bool animated, const DialogBase::Backdrop& backdrop) {
  LogManager::LogInfo(LogTag::Dialog, "Showing dialog: {}", dialog.Object().Name());
  if (DialogBase* below = PreviousDialog(); below && !dialog.ShownAsOverlay()) below->SetActiveState(false);
  dialog.ShowInternal(DialogCount() - 1, animated);
  _dialogContainer->CoinPanel().SetSorting(SortingLayer::Dialog,
                                           DialogCount() * DialogMaxRendererCount - CoinPanelRendererCount);
  OnDialogShown();
  UpdateOverlays(backdrop);
  UpdateModalBackground(backdrop);
}

void DialogService::CloseDialog(DialogBase& dialog, bool animated, DialogBase::Backdrop backdrop) {
  if (std::ranges::find(_dialogs, &dialog) == _dialogs.end())
    return LogManager::LogWarning(LogTag::Dialog, "There is no such dialog named {}.", dialog.Object().Name());
  HideCoinPanelInstant();
  LogManager::LogInfo(LogTag::Dialog, "Closing dialog: {}", dialog.Object().Name());
  const bool hadBackground = dialog.HasBackground();
  std::erase(_dialogs, &dialog);
  dialog.CloseInternal(animated);
  OnDialogClosed();
  for (size_t i = 0; i < _dialogs.size(); ++i)
    if (_dialogs[i]) _dialogs[i]->SetSortingOrder(int(i));
  if (hadBackground) {
    UpdateOverlays(backdrop);
    if (const DialogBase* below = DialogOnSharedBackdrop()) backdrop.Alpha = below->Darkness();
    UpdateModalBackground(backdrop);
  } else {
    SortBackdrops();
  }
}

// Called when a dialog has closed: shows the dialog that is on top now. A dialog below an overlay was visible all the
// time, but its coin counter went away with the overlay.
void DialogService::UpdateCurrentDialog() {
  if (DialogBase* top = CurrentDialog()) top->SetActiveState(true);
}

void DialogService::CloseCurrentDialog(bool animated) {
  if (DialogBase* top = CurrentDialog()) CloseDialog(*top, animated);
}
void DialogService::CloseAllDialogs() {
  while (!_dialogs.empty()) {
    const Ref<DialogBase> top = _dialogs.back();
    if (top) top->Close(true);
    std::erase_if(_dialogs, [&](const auto& dialog) { return !dialog; });
    if (!_dialogs.empty() && _dialogs.back() == top) CloseCurrentDialog(false);  // its Close has not closed it
  }
}
void DialogService::CloseAllDialogsSilent(bool animated) {
  std::erase_if(_dialogs, [](const auto& dialog) { return !dialog; });
  while (!_dialogs.empty()) CloseCurrentDialog(animated);
}
void DialogService::SetDialogsActive(bool state, const DialogBase* exception) {
  for (const auto& dialog : _dialogs)
    if (dialog && dialog != exception) dialog->Object().SetActive(state);
}
Routine DialogService::WaitUntilAllDialogsClosed() {
  while (IsAnyActiveDialog()) co_await NextFrame();
}

void DialogService::ShowCoinPanelInstant(float verticalOffset) {
  _dialogContainer->CoinPanel().ShowCoinPanelInstant(verticalOffset);
}
void DialogService::ShowLackOfCoins() {
  _dialogContainer->CoinPanel().ShowLack();
}
void DialogService::HideCoinPanelInstant() {
  if (_dialogContainer) _dialogContainer->CoinPanel().HideCoinPanelInstant();
}
void DialogService::ShowCoinPanel(Vec3 startPosition, float verticalOffset, int claimCoinAmount, int coinAssetCount,
                                  float waitAfterFinish, Callback<> onComplete) {
  DialogCoinPanel& panel = _dialogContainer->CoinPanel();
  panel.ShowCoinPanel(verticalOffset);
  DelayedRewardService::Instance().IncreaseDelayedReward(InventoryType::Coin, claimCoinAmount);
  panel.PlayCoinCollectSequence(startPosition, claimCoinAmount, coinAssetCount, std::move(onComplete), waitAfterFinish);
}

void DialogService::UpdateOverlays(const DialogBase::Backdrop& backdrop) {
  const auto wantsOne = [](const DialogBase* dialog) {
    return dialog && dialog->HasBackground() && dialog->ShownAsOverlay();
  };
  std::erase_if(_overlays, [&](const Overlay& overlay) {
    const bool stays = std::ranges::find(_dialogs, overlay.Dialog) != _dialogs.end() && wantsOne(overlay.Dialog.Get());
    if (!stays && overlay.Backdrop)
      overlay.Backdrop->FadeOut(backdrop.Duration, backdrop.Delay)
          .OnKill({overlay.Backdrop.Get(), [b = overlay.Backdrop] { b->Object().Destroy(); }});
    return !stays;
  });
  int level = 0;
  for (const auto& dialog : _dialogs) {
    if (!wantsOne(dialog.Get())) continue;
    auto overlay = std::ranges::find(_overlays, dialog, &Overlay::Dialog);
    if (overlay == _overlays.end()) {
      auto& made = Instantiate<ModalBackdropController>("UI/Util/ModalBackdropController", &DialogContainer());
      made.Object().SetLocalPosition({0, 0, 0.1f});  // behind the dialog's own parts, which begin at the same order
      made.AssignOnClickAction(dialog->OnModalBackdropClickAction);
      overlay = _overlays.insert(overlay, {dialog, &made});
    }
    overlay->Backdrop->FadeIn(backdrop.Duration,
                              DialogBase::Backdrop().Alpha / (1 + OverlayAlphaCoefficient * float(level++)),
                              backdrop.Delay);
  }
}

// The topmost dialog that uses the shared backdrop, or null.
DialogBase* DialogService::DialogOnSharedBackdrop() const {
  for (size_t i = _dialogs.size(); i-- > 0;)
    if (DialogBase* dialog = _dialogs[i].Get(); dialog && dialog->HasBackground() && !dialog->ShownAsOverlay())
      return dialog;
  return nullptr;
}

// Puts each backdrop right below its dialog, whose place on the stack may have changed.
void DialogService::SortBackdrops() {
  for (const auto& [dialog, backdrop] : _overlays)
    if (dialog && backdrop) backdrop->SetSorting(SortingLayer::Dialog, OrderOf(*dialog));
  if (const DialogBase* dialog = DialogOnSharedBackdrop())
    ModalBackdropService::Instance().SetSorting(SortingLayer::Dialog, OrderOf(*dialog));
}

void DialogService::UpdateModalBackground(const DialogBase::Backdrop& backdrop) {
  auto& shared = ModalBackdropService::Instance();
  const DialogBase* dialog = DialogOnSharedBackdrop();
  shared.AssignOnClickAction(dialog ? dialog->OnModalBackdropClickAction : Callback<>());
  SortBackdrops();
  dialog ? shared.FadeIn(backdrop.Duration, backdrop.Alpha, backdrop.Delay)
         : shared.FadeOut(backdrop.Duration, backdrop.Delay);
}
}  // namespace game
