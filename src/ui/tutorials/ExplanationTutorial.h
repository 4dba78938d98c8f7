#pragma once
#include "foundation/helpers/Direction.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
// A lesson in which the player has nothing to do but tap: one thing after another is lifted out of the dark, and a
// bubble says what it is for.
class ExplanationTutorial : public TutorialBase {
 protected:
  // Darkens everything around `object`, in front of the dialogs.
  void Darken(const SceneObject& object);
  // Lifts the objects and shows the text `term` until the player taps.
  Routine Explain(std::vector<Ref<SceneObject>> objects, std::string term, Vec3 bubble, Vec2 size, Direction direction);

 private:
  Ref<TutorialBubble> _bubble;
  bool _isTapped = false;
};
}  // namespace game
