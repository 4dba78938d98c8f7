#pragma once
#include "assets/content/LoadAssetTaskManager.h"
#include "engine/scene/Template.h"
#include "foundation/containers/LockCounter.h"
#include "ui/dialogs/DialogService.h"

namespace game {
class ModalBackdropController;

// Base of the loaders below. While something loads, all input is locked, for a second at most.
class DLCDialogLoaderBase : public RoutineOwner {
 public:
  struct ShowParameters {
    bool Animate = true, Overlay = false;
    // Darkens the screen while the dialog still loads. For dialogs without a backdrop of their own.
    bool HasSelfManagedBackground = true;
    DialogBase::Backdrop Modal = {};
    bool Show = true;  // if false, the function that initializes the dialog must show it
  };
  ~DLCDialogLoaderBase() override { End(); }
  void SetDialogShowParameters(const ShowParameters& parameters) { _parameters = parameters; }
  // Called when there will be no dialog: it was cancelled, took too long or cannot be loaded.
  void SetOnCancelledCallback(Callback<> onCancelled) { _onCancelled = std::move(onCancelled); }
  // Stops loading. A dialog that is shown already stays open.
  void Cancel();
  bool IsLoading() const { return _isLoading; }

 protected:
  // `load` starts loading for that scene, and calls `onEnd` with whether `create` can make the dialog now.
  void Open(ServiceScopeType scene, const std::function<void(Callback<bool> onEnd)>& load,
            std::function<DialogBase*()> create);

 private:
  void OnLoaded(bool isThere, const std::function<DialogBase*()>& create);
  void Show(DialogBase& dialog);
  Routine WatchLoading(ServiceScopeType scene);
  void ShowBackdrop();
  void End();

  ShowParameters _parameters;
  Callback<> _onCancelled;
  bool _isLoading = false;
  Ref<ModalBackdropController> _backdrop;
  Task _watch;
  int _dialogCountAtShown = 0;
  Subscription _dialogClosed;
};

// Opens a dialog whose template was downloaded:
//   _loader = std::make_unique<DLCDialogLoader<ItemHuntInfoDialog>>();
//   _loader->Initialize(ServiceScopeType::MainSceneScope, group.GetLoadAssetTaskManager<Template>("InfoDialog"),
//                       {this, [this](ItemHuntInfoDialog& dialog) { dialog.Initialize(...); }});
// Keep it while the dialog is open.
template <class T>
class DLCDialogLoader final : public DLCDialogLoaderBase {
 public:
  void Initialize(ServiceScopeType scene, std::unique_ptr<LoadAssetTaskManager<Template>> load,
                  Callback<T&> initialize) {
    _load = std::move(load);
    const auto create = [this, initialize]() -> DialogBase* {
      const T* original = _load->Result().Result()->Root->template Get<T>();
      if (!original) return nullptr;
      T& dialog = DialogService::Instance().CreateDialog(*original);
      initialize(dialog);
      return &dialog;
    };
    const auto startLoad = [&](const Callback<bool>& onEnd) {
      _load->Run(scene, {this, [onEnd](const std::shared_ptr<Template>& loaded) { onEnd(bool(loaded)); }});
    };
    Open(scene, startLoad, create);
  }

 private:
  std::unique_ptr<LoadAssetTaskManager<Template>> _load;
};

// Opens a dialog that ships with the game but shows something downloaded, for example the title of an event. The dialog
// asks for that asset itself, and opens even if it cannot be loaded.
template <class T, class Asset>
class DLCDependentDialogLoader final : public DLCDialogLoaderBase {
 public:
  void Initialize(ServiceScopeType scene, std::string dialogPath,
                  std::unique_ptr<LoadAssetTaskManager<Asset>> dependency, Callback<T&> initialize) {
    _dependency = std::move(dependency);
    const auto create = [dialogPath, initialize]() -> DialogBase* {
      T& dialog = DialogService::Instance().CreateDialog<T>(dialogPath);
      initialize(dialog);
      return &dialog;
    };
    const auto startLoad = [&](const Callback<bool>& onEnd) {
      _dependency->Run(scene, {this, [onEnd](const std::shared_ptr<Asset>&) { onEnd(true); }});
    };
    Open(scene, startLoad, create);
  }

 private:
  std::unique_ptr<LoadAssetTaskManager<Asset>> _dependency;
};
}  // namespace game
