#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
// How many things of the item hunt were found in this level.
class GameplayItemHuntContainer : public Component {
 public:
  void Initialize();
  void Reset();
  void Destroyed() override { _textUpdateSequence.Kill(); }
  void UpdateCounter(int count, bool playAnimation);

 private:
  void UpdateCounterTextColor();

  Ref<TextRenderer> _counterText;
  Sequence _textUpdateSequence;
  FIELDS(Component, _counterText)
};
}  // namespace game
