#include "collection/dialogs/CollectionShowDialog.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/text/TextRenderer.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "ui/interactables/ActionButton.h"

namespace game {
void CollectionShowDialog::Prepare() {
  _continueText->SetAlpha(0);
  _touchButton->AssignAction({this, [this] { _isTapped = true; }});
}
// Darker than usual: there is no panel, and nothing else is to be looked at.
void CollectionShowDialog::Show(bool animate, bool overlay) {
  DialogBase::Show(animate, overlay, {.Alpha = 0.9f});
}
bool CollectionShowDialog::CloseByBackButton() {
  return _isTapped = true;
}
void CollectionShowDialog::ShowCount(SpriteRenderer& fill, TextRenderer& text, float cards, int allCards) {
  constexpr float fullBar = 3.88f, emptyBar = 0.4f;
  text.SetText(fmt::format("{} / {}", std::lround(cards), allCards));
  fill.SetSize({emptyBar + (fullBar - emptyBar) * cards / float(allCards), fill.Size().y});
}
bool CollectionShowDialog::TakeTap() {
  return std::exchange(_isTapped, false);
}

// Play runs as a task of the scene, so that it goes on while another dialog covers this one.
void CollectionShowDialog::PlayShowAnimation() {
  OnShowAnimationCompleted();
  const Callback<> close{this, [this] { Close(); }};
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, Play(),
                                      {.OnCompleted = close, .OnKill = close});
}

Routine CollectionShowDialog::AskForTap(std::string term) {
  constexpr float seconds = 0.25f;
  _isTapped = false;
  _continueText->SetText(FastLocalize::Get(term));
  Tween::FadeTo(*_continueText, 1, seconds);
  co_await Until([this] { return TakeTap(); });
  Tween::FadeTo(*_continueText, 0, seconds);
}
}  // namespace game
