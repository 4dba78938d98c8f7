#pragma once
#include <string>

#include "ui/tutorials/TutorialBackground.h"
#include "ui/tutorials/TutorialBubble.h"
#include "ui/tutorials/TutorialScreenwideButton.h"
#include "ui/tutorials/TutorialTargetObject.h"
#include "ui/tutorials/TutorialTooltip.h"

namespace game {
// Makes the pieces of a lesson, at the distance `z` from the camera. The caller has to destroy them, unless
// TutorialBase makes them.
class TutorialUtils {
 public:
  static TutorialBackground& InstantiateTutorialBackground(float z) {
    return Make<TutorialBackground>("Background", z);
  }
  static TutorialBackground& InstantiateTutorialHighlight(float z) { return Make<TutorialBackground>("Highlight", z); }
  static TutorialBubble& InstantiateTutorialBubble(float z) { return Make<TutorialBubble>("Bubble", z); }
  static TutorialTargetObject& InstantiateTutorialHand(float z) { return Make<TutorialTargetObject>("Hand", z); }
  static TutorialTargetObject& InstantiateTutorialArrow(float z) { return Make<TutorialTargetObject>("Arrow", z); }
  static TutorialObject& InstantiateTutorialTapToContinue(float z) {
    return Make<TutorialObject>("TapToContinueText", z);
  }
  static TutorialTargetWithImage& InstantiateTutorialTargetWithImage(float z) {
    return Make<TutorialTargetWithImage>("TargetWithImage", z);
  }
  static TutorialTooltip& InstantiateTutorialTooltip(float z) { return Make<TutorialTooltip>("Tooltip", z); }
  static TutorialScreenwideButton& InstantiateTutorialScreenwideButton(float z) {
    return Make<TutorialScreenwideButton>("ScreenwideButton", z);
  }

 private:
  static SceneObject& InstantiateTutorialObject(const std::string& name, float z);
  template <class T>
  static T& Make(const char* name, float z) {
    return *InstantiateTutorialObject(name, z).template Get<T>();
  }
};
}  // namespace game
