#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
class TypesetterTemplate;

// The points of one hit, which rise from the ball and fade.
class FloatingScore final : public Component {
 public:
  // Later ones lie above earlier ones: `sortingOffset` grows.
  void PlayFloatingSequence(int points, int sortingOffset);

 private:
  Ref<TypesetterTemplate> _scoreText;
  FIELDS(Component, _scoreText)
};
}  // namespace game
