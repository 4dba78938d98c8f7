#pragma once
#include "engine/core/Event.h"
#include "ui/tutorials/ExplanationTutorial.h"

namespace game {
// The tutorial about the card collection, in the player's first season: the button that leads there, what it is about,
// a first pack, and a walk over the album.
class CollectionTutorial final : public ExplanationTutorial {
 public:
  // Called at the end of a level. The tutorial begins at home, if the season waits for it.
  static void TryRegister();
  // What the button of the album does. If the season waits for the tutorial, it begins here.
  static void OpenPage();
  // Whether the tutorial points at that button, which must work then.
  static bool IsPointing();

  Routine Start() override;

 private:
  Routine PointAtButton();
  Routine ShowPage();

  Subscription _pressed;
  bool _isPressed = false;
};
}  // namespace game
