#include "ui/titles/GenericModalDialogTitleController.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"

namespace game {
COMPONENT(GenericModalDialogTitleController);

void GenericModalDialogTitleController::Initialize() {
  _sequence.Kill();
  Show(0);
}
void GenericModalDialogTitleController::SetTitleText(const std::string& text) {
  _text->SetText(text);
}
// Scales and fades the title together.
void GenericModalDialogTitleController::Show(float amount) {
  _amount = amount;
  Object().SetLocalScale(amount);
  for (auto* text : Object().GetAllInTree<TextRenderer>()) text->SetAlpha(Clamp01(amount));
  for (auto* sprite : Object().GetAllInTree<SpriteRenderer>()) sprite->SetAlpha(Clamp01(amount));
}
Tween GenericModalDialogTitleController::Change(float amount, float duration) {
  _sequence.Kill();
  _sequence = Tween::To(this, [this] { return _amount; }, [this](float now) { Show(now); }, amount, duration);
  return _sequence;
}
}  // namespace game
