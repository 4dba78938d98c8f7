#include "events/races/OpponentSearchDialog.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/RecolorController.h"

namespace game {
COMPONENT(OpponentSearchDialog);

void OpponentSearchDialog::Initialize(int look) {
  if (auto* colours = Object().Get<RecolorController>()) colours->ApplyColor(look);
  Start(ShowDots());
}
Routine OpponentSearchDialog::ShowDots() {
  for (size_t dots = 0;; dots = (dots + 1) % 3) {
    _opponentSearchText->SetText(FastLocalize::Get("searching_opponents") + std::string(dots + 1, '.'));
    co_await Seconds(0.6);
  }
}

void OpponentSearchDialog::CloseAfter(float seconds, Callback<> onClosed) {
  const Callback<> close{this, [this, onClosed] {
    Close();
    onClosed();
  }};
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, WaitAndInvoke(close, seconds));
}
}  // namespace game
