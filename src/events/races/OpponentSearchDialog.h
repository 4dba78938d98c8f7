#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
// "Searching for opponents...", while the server looks for them. The player cannot close it.
class OpponentSearchDialog final : public DialogBase {
 public:
  // `look` is the stage whose colours the dialog takes.
  void Initialize(int look);
  void CloseAfter(float seconds, Callback<> onClosed);
  bool CloseByBackButton() override { return false; }

 private:
  Routine ShowDots();

  Ref<engine::TextRenderer> _opponentSearchText;
  FIELDS(DialogBase, _opponentSearchText)
};
}  // namespace game
