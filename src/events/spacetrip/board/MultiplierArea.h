#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/helpers/Direction.h"

namespace game {
class TypesetterTemplate;

// One of the seven fields into which the ball falls. It multiplies what the shot has scored.
class MultiplierArea final : public Component {
 public:
  void Created() override;
  // `onBallEnter` gets the field's multiplier and its side of the board: Left, Right, or Down for the middle.
  void Initialize(Callback<int, game::Direction> onBallEnter) { _onBallEnter = std::move(onBallEnter); }
  // Lets the multiplier fly from this field to `target`.
  void PlayMultiplierCollectSequence(Vec3 target, Callback<> onComplete);

  int Multiplier() const { return _multiplier; }
  game::Direction Direction() const { return _direction; }

 private:
  Ref<TypesetterTemplate> _text;
  int _multiplier = 1;
  game::Direction _direction = game::Direction::Down;
  Callback<int, game::Direction> _onBallEnter;
  Subscription _entered;
  FIELDS(Component, _text, _multiplier, _direction)
};
}  // namespace game
