#pragma once
#include "engine/core/Event.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
class DisplayBase;

// Darkens the home screen except for one tile, and points at that until the player has tapped it.
class TutorialDisplay final : public TutorialBase {
 public:
  // `choose` is called when the lesson begins. It returns null if there is nothing to point at.
  explicit TutorialDisplay(std::function<const DisplayLesson*()> choose) : _choose(std::move(choose)) {}
  Routine Start() override;

 private:
  Routine PointAt(DisplayLesson lesson);

  const std::function<const DisplayLesson*()> _choose;
  Subscription _clicked;
  bool _isClicked = false;
};
}  // namespace game
