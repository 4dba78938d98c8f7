#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
// Looks after a flying ball: one that never reaches the field, leaves it for long, or flies for ever, is given up.
class PlayAreaChecker final : public Component {
 public:
  void Created() override;
  void Initialize(Callback<> onLost) { _onLost = std::move(onLost); }
  void StartCheck();
  void StopCheck();
  // The ball flies on after another dialog has hidden the board.
  void Enabled() override;

 private:
  enum class BallState { Unknown, Inside, Outside };
  Routine Check();

  BallState _ballState = BallState::Unknown;
  bool _isChecking = false;
  Callback<> _onLost;
  RoutineHandle _check;
  Subscription _entered, _left;
};
}  // namespace game
