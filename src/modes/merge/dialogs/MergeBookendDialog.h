#pragma once
#include <vector>

#include "ui/dialogs/DialogBase.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;
class DialogTimer;
class TypesetterTemplate;

// Opens and closes a merge event. It shows the last items of the main tree, the next goal of all players.
class MergeBookendDialog final : public DialogBase {
 public:
  // `onContinue` comes when the dialog has closed by its large button, and where it is a farewell, however it closes.
  void Initialize(Callback<> onContinue, bool canClose = true);

 protected:
  void OnCloseAnimationCompleted() override;

 private:
  Ref<TypesetterTemplate> _titleText, _infoText;
  std::string _info;  // which text of the event's look
  std::vector<Ref<SpriteRenderer>> _items;
  Ref<ActionButton> _closeButton, _actionButton;
  OptionalRef<ActionButton> _infoButton;  // of the first one
  OptionalRef<DialogTimer> _timer;
  Callback<> _onContinue;
  FIELDS(DialogBase, _titleText, _infoText, _info, _items, _closeButton, _actionButton, _infoButton, _timer)
};
}  // namespace game
