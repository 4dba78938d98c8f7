#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
// Balls rain into a box, on both sides of the chest that stands in it, as many as the team has won.
class TeamChestBallPit final : public Component {
 public:
  static constexpr int MostBalls = 150;
  // How many balls stand for the team's progress. The first ones are seen one by one, and the team's goal fills the
  // box.
  static int BallsFor(int teamProgress, int goal);

  // Bring the number of balls to `count` at least. Drop lets them fall in one after another, Fill lets them lie there.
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
