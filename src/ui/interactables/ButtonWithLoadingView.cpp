/*
 * Passes action and text on to the button and its label, and swaps the label for the animation
 * during loading.
 */
#include "ui/interactables/ButtonWithLoadingView.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(ButtonWithLoadingView);

void ButtonWithLoadingView::AssignAction(Callback<> action) {
  _button->AssignAction(std::move(action));
}
// The assigned action stays in place, so ShowLoading(false) makes the button work as before.
void ButtonWithLoadingView::ShowLoading(bool show) {
  _buttonText->Object().SetActive(!show);
  _loadingAnimation->Show(show);
  _button->SetBusy(show);  // the action must not start twice
}
void ButtonWithLoadingView::SetText(const std::string& text) {
  _buttonText->SetText(text);
}
}  // namespace game
