/*
 * Fills a confirmation dialog with a localized question and closes it on yes, no or quit; yes then
 * also runs the caller's callback.
 */
#include "social/teams/TeamQuestionDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TeamQuestionDialog);

void TeamQuestionDialog::Open(const std::string& path, Callback<> onYes, const std::string& name) {
  DialogService::Instance().OpenDialog<TeamQuestionDialog>(path, std::move(onYes), name);
}
void TeamQuestionDialog::Initialize(Callback<> onYes, const std::string& name) {
  // `_term` is a field of the template opened from `path`, so different templates can ask
  // different questions through this one class.
  _text->SetText(FastLocalize::Get(_term, name));
  _yesButton->AssignAction({this, [this, onYes] {
    Close();
    onYes();
  }});
  for (const auto& button : {_noButton, _quitButton}) button->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
