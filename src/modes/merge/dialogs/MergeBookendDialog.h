#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;
class DialogTimer;
class MergeTitleView;
class TypesetterTemplate;

// The dialog that opens or closes a merge event.
class MergeBookendDialog final : public DialogBase {
 public:
  // `onContinue` is called after the large button has closed the dialog; that of a farewell however it was closed.
  void Initialize(Callback<> onContinue, bool canClose = true);
  bool CloseByBackButton() override;                     // if the close button is there
  bool HasBackground() const override { return false; }  // its loader darkens the screen

 protected:
  void OnCloseAnimationCompleted() override;

 private:
  Ref<MergeTitleView> _title;
  Ref<TypesetterTemplate> _infoText;
  std::string _info;  // which text of the event's look
  Ref<SpriteRenderer> _artwork;
  Ref<ActionButton> _closeButton, _actionButton;
  OptionalRef<DialogTimer> _timer;  // missing in the farewell
  Callback<> _onContinue;
  FIELDS(DialogBase, _title, _infoText, _info, _artwork, _closeButton, _actionButton, _timer)
};
}  // namespace game
