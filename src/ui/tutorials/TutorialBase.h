#pragma once
#include <functional>
#include <vector>

#include "engine/drawing/Renderer.h"
#include "foundation/containers/LockCounter.h"
#include "ui/tutorials/TutorialUtils.h"

namespace game {
// A lesson. Start() shows the player what to do and ends when he has done it:
//   Routine TutorialMagnet::Start() {
//     SetTouchesOff(true);
//     InstantiateTutorialBackground().FadeIn();
//     Lift(_magnet->Object());
//     co_await Seconds(0.5);
//     SetTouchesOff(false);
//     co_await WaitForAction(&_magnet->Object(), [this] { return _isUsed; });
//     Destroy();
//   }
// However it ends, its pieces go with it, what it has lifted is back in its place, and touches work again.
class TutorialBase : public RoutineOwner {
 public:
  static constexpr float DefaultZ = 90;

  ~TutorialBase() override {
    EndRoutines();
    CleanUp();
  }
  virtual Routine Start() = 0;
  // The same for dialogs: when another dialog hides the one that runs it, the dark and the hand must not stay alone.
  Routine StartInDialog();
  // Takes everything away. Who overrides it calls this one, too.
  virtual void Destroy() { CleanUp(); }

 protected:
  TutorialBackground& InstantiateTutorialBackground(float z = DefaultZ) {
    return Keep(TutorialUtils::InstantiateTutorialBackground(z));
  }
  TutorialBackground& InstantiateTutorialHighlight(float z = DefaultZ) {
    return Keep(TutorialUtils::InstantiateTutorialHighlight(z));
  }
  TutorialBubble& InstantiateTutorialBubble(float z = DefaultZ) {
    return Keep(TutorialUtils::InstantiateTutorialBubble(z));
  }
  TutorialTargetObject& InstantiateTutorialHand(float z = DefaultZ) {
    return Keep(TutorialUtils::InstantiateTutorialHand(z));
  }
  TutorialTargetObject& InstantiateTutorialArrow(float z = DefaultZ) {
    return Keep(TutorialUtils::InstantiateTutorialArrow(z));
  }
  TutorialScreenwideButton& InstantiateTutorialScreenwideButton(float z = DefaultZ) {
    return Keep(TutorialUtils::InstantiateTutorialScreenwideButton(z));
  }
  // Any other piece that shall go with the lesson.
  template <class T>
  T& Keep(T& piece) {
    _pieces.push_back(&piece.Object());
    return piece;
  }

  // Shows it above the dark, where it can be touched.
  void Lift(const SceneObject& object);
  // Puts back all that was lifted.
  void PutBack();
  // No touch reaches the game, and the back key neither.
  void SetTouchesOff(bool off);
  // Until the player has done it, or can do it no more because the target is gone or switched off.
  static Routine WaitForAction(Ref<SceneObject> target, std::function<bool()> isDone);

 private:
  void CleanUp();

  std::vector<Ref<SceneObject>> _pieces;
  std::vector<std::pair<Ref<Renderer>, SortingLayer>> _lifted;  // with the layer on which they were
  LockHold _touches;
};
}  // namespace game
