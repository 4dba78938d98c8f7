#include "gameplay/dialogs/PauseDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "gameplay/dialogs/QuitLevelDialog.h"
#include "ui/FadingAndFloatingText.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/PreferenceToggles.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PauseDialog);

static constexpr float FloatingTextHeight = 4.5f;

void PauseDialog::Initialize(const Callback<>& onLevelPaused) {
  _toggles->Initialize({this, [this](std::string_view term) { ShowFloatingText(term); }});
  for (const auto& button : {_resumeButton, _closeButton}) button->AssignAction({this, [this] { Close(); }});
  _homeButton->AssignAction({this, [this] { Quit(); }});
  onLevelPaused();
}

void PauseDialog::ShowFloatingText(std::string_view term) {
  _floatingText->SetPosition(Object().Position() + Object().Up() * FloatingTextHeight);
  _floatingText->SetText(FastLocalize::Get(term));
  _floatingText->DoAnimation(false);
}

void PauseDialog::Quit() {
  Close();
  DialogService::Instance().OpenDialog<QuitLevelDialog>("Dialogs/QuitLevelDialog");
}
}  // namespace game
