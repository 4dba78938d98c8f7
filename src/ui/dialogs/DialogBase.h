#pragma once
#include "engine/core/Event.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// A window over everything else. The dialog service makes it from its template, keeps it on its stack and destroys it
// after it has closed:
//   DialogService::Instance().OpenDialog<QuitGameDialog>("Dialogs/QuitGameDialog", ...);  // arguments of Initialize
// To do something else between making and showing a dialog, call CreateDialog, and then Show before any other dialog is
// made or closed.
class DialogBase : public Component {
 public:
  // How the dark backdrop behind a dialog fades in.
  struct Backdrop {
    float Duration = 0.12f, Alpha = 0.785f, Delay = 0;
  };

  // With `overlay` the dialog below stays visible.
  virtual void Show(bool animate = true, bool overlay = false) { Show(animate, overlay, Backdrop()); }
  void Show(bool animate, bool overlay, const Backdrop& backdrop);
  virtual void Close(bool animate = true);
  // Returns false when the back key does nothing in this dialog.
  virtual bool CloseByBackButton();
  virtual bool HasBackground() const { return true; }

  // Called by DialogService only.
  void ShowInternal(int dialogSortingOrder, bool animate);
  void CloseInternal(bool animate);
  virtual void SetSortingOrder(int dialogOrder);
  // Hides the dialog while another one covers it, and shows it again afterwards.
  virtual void SetActiveState(bool state);
  int DialogSortingOrder() const { return _dialogSortingOrder; }
  bool ShownAsOverlay() const { return _shownAsOverlay; }
  float Darkness() const { return _darkness; }  // of the backdrop with which it was shown

  // Called when the player taps beside the dialog. Empty by default: such a tap does nothing.
  Callback<> OnModalBackdropClickAction;

  void Destroyed() override;

 protected:
  virtual bool PlayShowAnimationOnReturnFromDialogStack() const { return true; }
  // A dialog that overrides one of these animations first calls SetInteractionsActive(false), and at the end calls the
  // function that stands below it here.
  virtual void PlayShowAnimation();
  virtual void OnShowAnimationCompleted();
  virtual void PlayCloseAnimation();
  virtual void OnCloseAnimationCompleted();
  // Switches all buttons of the dialog on or off. They are off while it moves.
  void SetInteractionsActive(bool active);
  int GetDialogSortingOrderOffset() const;
  // The object that grows when the dialog opens.
  SceneObject& RelativeContainer() const { return *_relativeContainer; }

  Event<> OnBeforeShowAnimationCompleted;
  Sequence _showAnimation, _closeAnimation;

 private:
  void TryPlayShowAnimation();

  Ref<SceneObject> _relativeContainer;
  int _dialogSortingOrder = 0;
  bool _shownAsOverlay = false;
  long _returnedIn = -1;  // the frame in which the dialog above it went away
  float _darkness = Backdrop().Alpha;
  FIELDS(Component, _relativeContainer)
};
}  // namespace game
