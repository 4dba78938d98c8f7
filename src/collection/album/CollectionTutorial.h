#pragma once
#include "engine/core/Event.h"
#include "ui/tutorials/ExplanationTutorial.h"

namespace game {
// The lesson about the card collection, in the player's first season: the button that leads there, what it is about, a
// first pack, and a walk over the album.
class CollectionTutorial final : public ExplanationTutorial {
 public:
  // For the end of a level: the lesson comes at home, where the season waits for it.
  static void TryRegister();
  // What the button of the album does. In a season that waits for the lesson, this is where the lesson begins.
  static void OpenPage();
  // At that button, which must work then.
  static bool IsPointing();

  Routine Start() override;

 private:
  Routine PointAtButton();
  Routine ShowPage();

  Subscription _pressed;
  bool _isPressed = false;
};
}  // namespace game
