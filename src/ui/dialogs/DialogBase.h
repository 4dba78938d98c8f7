#pragma once
#include "engine/core/Event.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// A window over everything else. The dialog service makes it from its template, keeps it on its stack and destroys it
// after it has closed:
//   DialogService::Instance().OpenDialog<QuitGameDialog>("Dialogs/QuitGameDialog", ...);  // arguments of Initialize
// Who has something to do in between calls CreateDialog, and Show before any other dialog is made or closed.
class DialogBase : public Component {
 public:
  // How the dark behind a dialog comes.
  struct Backdrop {
    float Duration = 0.12f, Alpha = 0.785f, Delay = 0;
  };

  // As an overlay it leaves the dialog below in sight.
  virtual void Show(bool animate = true, bool overlay = false) { Show(animate, overlay, Backdrop()); }
  void Show(bool animate, bool overlay, const Backdrop& backdrop);
  virtual void Close(bool animate = true);
  // False where the back key does nothing.
  virtual bool CloseByBackButton();
  virtual bool HasBackground() const { return true; }

  // For the dialog service.
  void ShowInternal(int dialogSortingOrder, bool animate);
  void CloseInternal(bool animate);
  virtual void SetSortingOrder(int dialogOrder);
  // Hidden below another one, and back again.
  virtual void SetActiveState(bool state);
  int DialogSortingOrder() const { return _dialogSortingOrder; }
  bool ShownAsOverlay() const { return _shownAsOverlay; }

  // What a tap beside the dialog does; nothing, if nobody says so.
  Callback<> OnModalBackdropClickAction;

  void Destroyed() override;

 protected:
  virtual bool PlayShowAnimationOnReturnFromDialogStack() const { return true; }
  // One's own animation begins with SetInteractionsActive(false) and ends with the call below it.
  virtual void PlayShowAnimation();
  virtual void OnShowAnimationCompleted();
  virtual void PlayCloseAnimation();
  virtual void OnCloseAnimationCompleted();
  // Nothing on it can be touched while it moves.
  void SetInteractionsActive(bool active);
  int GetDialogSortingOrderOffset() const;
  // What grows when the dialog opens.
  SceneObject& RelativeContainer() const { return *_relativeContainer; }

  Event<> OnBeforeShowAnimationCompleted;
  Sequence _showAnimation, _closeAnimation;

 private:
  Ref<SceneObject> _relativeContainer;
  int _dialogSortingOrder = 0;
  bool _shownAsOverlay = false;
  FIELDS(Component, _relativeContainer)
};
}  // namespace game
