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

// Opens and closes a merge event.
class MergeBookendDialog final : public DialogBase {
 public:
  // `onContinue` comes when the dialog has closed by its large button, and where it is a farewell, however it closes.
  void Initialize(Callback<> onContinue, bool canClose = true);
  bool HasBackground() const override { return false; }  // whoever loads it darkens the screen

 protected:
  void OnCloseAnimationCompleted() override;

 private:
  Ref<MergeTitleView> _title;
  Ref<TypesetterTemplate> _infoText;
  std::string _info;  // which text of the event's look
  Ref<SpriteRenderer> _artwork;
  Ref<ActionButton> _closeButton, _actionButton;
  OptionalRef<DialogTimer> _timer;  // of the first one
  Callback<> _onContinue;
  FIELDS(DialogBase, _title, _infoText, _info, _artwork, _closeButton, _actionButton, _timer)
};
}  // namespace game
