/*
 * Keeps records of the pieces made, the layers changed and the touch lock held, so that CleanUp
 * can undo them all.
 */
#include "ui/tutorials/TutorialBase.h"

#include "ui/input/InputListener.h"

namespace game {
Routine TutorialBase::StartInDialog() {
  // Its destructor runs when Start ends, and also when the suspended routine is destroyed. The
  // lesson may be gone by then, hence the test.
  struct Hidden {
    const Ref<TutorialBase> Lesson;
    ~Hidden() {
      if (Lesson) Lesson->Destroy();
    }
  } const hidden{this};
  co_await Start();
}
void TutorialBase::SetTouchesOff(bool off) {
  _touches = off ? InputListener::Instance().Hold() : LockHold();
}
void TutorialBase::Lift(const SceneObject& object) {
  for (Renderer* renderer : object.GetAllInTree<Renderer>()) {
    _lifted.emplace_back(renderer, renderer->Layer());
    renderer->SetLayer(SortingLayer::Tutorial);
  }
}
Routine TutorialBase::WaitForAction(Ref<SceneObject> target, std::function<bool()> isDone) {
  while (target && target->IsActiveInTree() && !isDone()) co_await NextFrame();
}
void TutorialBase::PutBack() {
  // Empties the list first, so that a second call restores nothing.
  for (const auto& [renderer, layer] : std::exchange(_lifted, {}))
    if (renderer) renderer->SetLayer(layer);
}
void TutorialBase::CleanUp() {
  SetTouchesOff(false);
  PutBack();
  for (const auto& piece : std::exchange(_pieces, {}))
    if (piece) piece->Destroy();
}
}  // namespace game
