/*
 * Darken must come before Explain: it makes the bubble that Explain fills and the button whose tap
 * ends Explain's wait. One call after another can then reuse both.
 */
#include "ui/tutorials/ExplanationTutorial.h"

#include "foundation/texts/FastLocalize.h"

namespace game {
void ExplanationTutorial::Darken(const SceneObject& object) {
  constexpr float z = 25;  // in front of the dialogs
  auto& dark = InstantiateTutorialBackground(z);
  dark.SetTarget(object.Position(), Vec2(0));
  dark.FadeIn();
  InstantiateTutorialScreenwideButton(z).Initialize({this, [this] { _isTapped = true; }});
  _bubble = &InstantiateTutorialBubble(z);
}
Routine ExplanationTutorial::Explain(std::vector<Ref<SceneObject>> objects, std::string term, Vec3 bubble, Vec2 size,
                                     Direction direction) {
  for (const auto& object : objects) Lift(*object);
  _bubble->SetData(bubble, size, FastLocalize::Get(term), {.Direction = direction});
  // Forgets taps made before this text appeared, which would otherwise end the wait at once.
  _isTapped = false;
  while (!_isTapped) co_await NextFrame();
  PutBack();
}
}  // namespace game
