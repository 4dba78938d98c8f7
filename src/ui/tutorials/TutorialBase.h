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
// However the lesson ends, its pieces are destroyed, what it has lifted is put back, and touches work again.
class TutorialBase : public RoutineOwner {
 public:
  static constexpr float DefaultZ = 90;

  ~TutorialBase() override {
    EndRoutines();
    CleanUp();
  }
  virtual Routine Start() = 0;
  // Runs Start for a dialog. If another dialog hides that one, which ends its routines, the pieces of the lesson go
  // away as well.
  Routine StartInDialog();
  // Removes everything that the lesson has made. Overrides call this one, too.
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
  // Destroys another piece together with the lesson.
  template <class T>
  T& Keep(T& piece) {
    _pieces.push_back(&piece.Object());
    return piece;
  }

  // Shows the object above the dark, where it can be touched.
  void Lift(const SceneObject& object);
  // Puts back all that was lifted.
  void PutBack();
  // Locks all touches and the back key, or unlocks them.
  void SetTouchesOff(bool off);
  // Waits until the player has done it, or cannot do it any more because `target` is gone or switched off.
  static Routine WaitForAction(Ref<SceneObject> target, std::function<bool()> isDone);

 private:
  void CleanUp();

  std::vector<Ref<SceneObject>> _pieces;
  std::vector<std::pair<Ref<Renderer>, SortingLayer>> _lifted;  // with the layer on which they were
  LockHold _touches;
};
}  // namespace game
