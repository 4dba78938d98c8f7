#pragma once
#include <string>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
class TypesetterTemplate;

// The title of an event's dialog, which comes a little after the dialog and leaves before it. All events use
// Kit/EventTitle, so a title is a text like any other, in every language.
class GenericModalDialogTitleController final : public Component {
 public:
  // Hides the title.
  void Initialize();
  void SetTitleText(const std::string& text);
  void PlayAppearAnimation() { Change(1, 0.3f).SetEase(Ease::OutBack); }
  // For the closing sequence of the dialog.
  Tween PlayDisappearAnimation(float duration = 0.3f) { return Change(0, duration).SetEase(Ease::Linear); }
  void Destroyed() override { _sequence.Kill(); }

 private:
  void Show(float amount);
  Tween Change(float amount, float duration);

  Ref<TypesetterTemplate> _text;
  float _amount = 1;
  Tween _sequence;
  FIELDS(Component, _text)
};
}  // namespace game
