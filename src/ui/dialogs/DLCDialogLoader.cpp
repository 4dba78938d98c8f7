#include "ui/dialogs/DLCDialogLoader.h"

#include "engine/core/TypeName.h"
#include "foundation/app/FocusAwareStopwatch.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/GameScene.h"
#include "ui/dialogs/ModalBackdropController.h"

namespace game {
static constexpr LogTag Tag = LogTag::Dialog;

void DLCDialogLoaderBase::Open(ServiceScopeType scene, const std::function<void(Callback<bool> onEnd)>& load,
                               std::function<DialogBase*()> create) {
  if (!GameScene::Find(scene)) {
    LogManager::LogError(Tag, "DLCDialogLoader only supports the scopes of scenes. Current scope: {}", EnumText(scene));
    return _onCancelled();
  }
  _isLoading = true;
  if (_parameters.HasSelfManagedBackground && _parameters.Show) ShowBackdrop();
  load({this, [this, create = std::move(create)](bool isThere) { OnLoaded(isThere, create); }});
  // If the asset was loaded before, the dialog is open already.
  if (_isLoading)
    _watch = ScopeManager::Instance().CreateTask(scene, WatchLoading(scene), {.OnKill = {this, [this] { Cancel(); }}});
}

Routine DLCDialogLoaderBase::WatchLoading(ServiceScopeType scene) {
  constexpr float timeoutDuration = 1;
  const FocusAwareStopwatch watch;
  const auto holds = GameScene::Find(scene)->HoldInput(true);
  while (_isLoading && watch.ElapsedSeconds() <= timeoutDuration) co_await NextFrame();
  if (!_isLoading) co_return;
  LogManager::LogWarning(Tag, "Loading DLC Dialog of type {} timed out!", TypeName(typeid(*this)));
  Cancel();
}

void DLCDialogLoaderBase::OnLoaded(bool isThere, const std::function<DialogBase*()>& create) {
  if (!_isLoading) return;  // cancelled meanwhile, for example after the timeout
  DialogBase* dialog = isThere ? create() : nullptr;
  if (!dialog) {
    LogManager::LogError(Tag, "Failed to load dialog protoform of type {}", TypeName(typeid(*this)));
    return Cancel();
  }
  _isLoading = false;
  if (_parameters.Show) Show(*dialog);
}
void DLCDialogLoaderBase::Show(DialogBase& dialog) {
  auto& dialogs = DialogService::Instance();
  _dialogClosed = dialogs.OnDialogClosed.Subscribe({this, [this] {
    if (DialogService::Instance().DialogCount() < _dialogCountAtShown) End();
  }});
  if (_parameters.HasSelfManagedBackground && dialog.HasBackground())
    LogManager::LogWarning(Tag,
                           "Trying to show a dialog with background using DLCDialogLoader, which can lead to undefined "
                           "behaviour. Dialog type: {}",
                           dialog.Object().Name());
  dialog.Show(_parameters.Animate, _parameters.Overlay);
  _dialogCountAtShown = dialogs.DialogCount();
}

void DLCDialogLoaderBase::ShowBackdrop() {
  auto& dialogs = DialogService::Instance();
  auto& backdrop = Instantiate<ModalBackdropController>("UI/Util/ModalBackdropController", &dialogs.DialogContainer());
  backdrop.SetSorting(SortingLayer::Dialog,
                      _parameters.Overlay ? dialogs.DialogCount() * DialogService::DialogMaxRendererCount : 0);
  backdrop.FadeIn(_parameters.Modal.Duration, _parameters.Modal.Alpha);
  _backdrop = &backdrop;
}

void DLCDialogLoaderBase::Cancel() {
  const bool wasLoading = _isLoading;
  End();
  if (wasLoading) _onCancelled();
}
void DLCDialogLoaderBase::End() {
  _isLoading = false;
  _dialogClosed.End();
  if (const auto backdrop = std::exchange(_backdrop, {}))
    backdrop->FadeOut(DialogBase::Backdrop().Duration).OnKill({backdrop.Get(), [backdrop] {
      backdrop->Object().Destroy();
    }});
}
}  // namespace game
