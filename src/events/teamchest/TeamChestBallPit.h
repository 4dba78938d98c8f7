#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
// Balls rain into a box, on both sides of the chest that stands in it, as many as the team has won.
class TeamChestBallPit final : public Component {
 public:
  static constexpr int MostBalls = 150;
  // How many balls stand for that progress: each one for itself at first, and a full box for the team's goal.
  static int BallsFor(int teamProgress, int goal);

  // At least that many. They fall in one after another, or lie there already.
  void Drop(int count);
  void Fill(int count);

 private:
  Routine Rain();
  SceneObject& AddBall(Vec3 place);

  std::string _ball;  // the template of one
  Ref<SceneObject> _left, _right;
  int _count = 0, _wanted = 0;
  RoutineHandle _raining;
  FIELDS(Component, _ball, _left, _right)
};
}  // namespace game
