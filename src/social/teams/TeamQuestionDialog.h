#pragma once
#include <string>

#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class TypesetterTemplate;

// Asks for confirmation before the player leaves his team or kicks a member.
class TeamQuestionDialog final : public DialogBase {
 public:
  // `name` is inserted into the text of the template.
  static void Open(const std::string& path, Callback<> onYes, const std::string& name = {});
  void Initialize(Callback<> onYes, const std::string& name);

 private:
  std::string _term;
  Ref<TypesetterTemplate> _text;
  Ref<ActionButton> _yesButton, _noButton, _quitButton;
  FIELDS(DialogBase, _term, _text, _yesButton, _noButton, _quitButton)
};
}  // namespace game
