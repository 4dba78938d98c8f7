#pragma once
#include "engine/core/Event.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
class DisplayBase;

// Darkens the home screen except for one tile, and points at that until the player has tapped it and closed what it
// has opened.
class TutorialDisplay final : public TutorialBase {
 public:
  explicit TutorialDisplay(const DisplayLesson& lesson) : _lesson(lesson) {}
  Routine Start() override;

 private:
  Routine PointAt(Ref<DisplayBase> display);

  const DisplayLesson _lesson;
  Subscription _clicked;
  bool _isClicked = false;
};
}  // namespace game
