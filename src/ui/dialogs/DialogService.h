#pragma once
#include <map>
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class DialogContainer;
class ModalBackdropController;

// The stack of open dialogs. Each place on the stack has a band of drawing orders, and the dark backdrop moves with the
// top dialog.
class DialogService final : public Service<DialogService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr int DialogMaxRendererCount = 1000;  // the width of a band

  DialogService();
  void Destroy() override;

  // Makes a dialog from the template at that path and puts it on top of the stack. The caller still has to show it.
  // Throws, and leaves the stack as it is, when there is no such template.
  template <class T>
  T& CreateDialog(const std::string& dialogPath) {
    T& dialog = Instantiate<T>(dialogPath, &DialogContainer());
    _dialogs.push_back(&dialog);
    return dialog;
  }
  // The same from a template that is loaded already, such as one that was downloaded.
  template <class T>
  T& CreateDialog(const T& original) {
    T& dialog = Instantiate(original, &DialogContainer());
    _dialogs.push_back(&dialog);
    return dialog;
  }
  // Makes a dialog, calls its Initialize with these arguments, and shows it. A dialog whose Initialize throws is
  // destroyed again.
  template <class T, class... A>
  void OpenDialog(const std::string& dialogPath, A&&... arguments) {
    MakeDialog<T>(dialogPath, std::forward<A>(arguments)...).Show();
  }
  // The same above the open dialogs, which stay visible.
  template <class T, class... A>
  T& OpenDialogAbove(const std::string& dialogPath, A&&... arguments) {
    const bool isOverlay = IsAnyActiveDialog();
    T& dialog = MakeDialog<T>(dialogPath, std::forward<A>(arguments)...);
    dialog.Show(true, isOverlay);
    return dialog;
  }
  // The topmost one of that class, or null.
  template <class T>
  T* GetOpenedTopDialog() const {
    for (size_t i = _dialogs.size(); i-- > 0;)
      if (T* found = dynamic_cast<T*>(_dialogs[i].Get())) return found;
    return nullptr;
  }
  template <class T>
  bool IsDialogWithTypeActive() const {
    return GetOpenedTopDialog<T>();
  }

  int DialogCount() const { return int(_dialogs.size()); }
  bool IsAnyActiveDialog() const { return !_dialogs.empty(); }
  DialogBase* CurrentDialog() const { return _dialogs.empty() ? nullptr : _dialogs.back().Get(); }
  DialogBase* PreviousDialog() const { return _dialogs.size() < 2 ? nullptr : _dialogs[_dialogs.size() - 2].Get(); }
  SceneObject& DialogContainer() const;

  void CloseCurrentDialog(bool animated);
  // Calls Close on every dialog, and removes those that stay open all the same.
  void CloseAllDialogs();
  // Removes every dialog without calling its Close.
  void CloseAllDialogsSilent(bool animated = false);
  // Hides or shows all dialogs except one, for results that cover the whole screen.
  void SetDialogsActive(bool state, const DialogBase* exception);
  Routine WaitUntilAllDialogsClosed();

  // Shows the coins of the player above the dialogs, that far below the upper edge of the screen. The counter goes away
  // when any dialog closes.
  void ShowCoinPanelInstant(float verticalOffset);
  void HideCoinPanelInstant();
  // Shakes the coin counter, because the player has too few coins.
  void ShowLackOfCoins();
  // Shows the coin counter and lets the coins that the player has won fly to it.
  void ShowCoinPanel(Vec3 startPosition, float verticalOffset, int claimCoinAmount, int coinAssetCount,
                     float waitAfterFinish, Callback<> onComplete);

  Event<> OnDialogShown, OnDialogClosed;

  // Called by DialogBase only.
  void ShowDialog(DialogBase& dialog, bool animated, const DialogBase::Backdrop& backdrop);
  void CloseDialog(DialogBase& dialog, bool animated, DialogBase::Backdrop backdrop = {});
  void UpdateCurrentDialog();

 private:
  template <class T, class... A>
  T& MakeDialog(const std::string& dialogPath, A&&... arguments) {
    T& dialog = CreateDialog<T>(dialogPath);
    try {
      dialog.Initialize(std::forward<A>(arguments)...);
    } catch (...) {
      Discard(dialog);
      throw;
    }
    return dialog;
  }
  void Discard(DialogBase& dialog);
  void UpdateOverlays(const DialogBase::Backdrop& backdrop);
  void UpdateModalBackground(const DialogBase::Backdrop& backdrop);
  void SortBackdrops();
  DialogBase* DialogOnSharedBackdrop() const;

  Ref<game::DialogContainer> _dialogContainer;
  Subscription _screenChanged;
  std::vector<Ref<DialogBase>> _dialogs;  // the top one last
  struct Overlay {
    Ref<DialogBase> Dialog;
    Ref<ModalBackdropController> Backdrop;
  };
  std::vector<Overlay> _overlays;
};
}  // namespace game
