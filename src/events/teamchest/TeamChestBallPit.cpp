/*
 * Keeps two numbers: `_wanted`, how many balls there should be, and `_count`, how many have been
 * made. Drop and Fill raise the first, and AddBall, which both ways share, raises the second. Drop
 * leaves the work to the routine Rain, while Fill adds the balls within the call. Neither number
 * ever falls.
 */
#include "events/teamchest/TeamChestBallPit.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "engine/core/Routines.h"
#include "engine/physics2d/RigidBody2D.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "engine/tweens/Tween.h"
#include "system/ResourcesService.h"
#include "ui/dialogs/DialogLatecomer.h"

namespace game {
COMPONENT(TeamChestBallPit);

static constexpr float Scale = 0.85f;  // of a ball, so that a full box holds them

int TeamChestBallPit::BallsFor(int teamProgress, int goal) {
  constexpr int single = 36;  // up to here each ball is seen
  const int progress = std::clamp(teamProgress, 0, goal);
  if (progress <= single) return progress;
  // The rest of the progress is spread evenly over the rest of the balls. With a goal of 1000, a
  // progress of 518 gives 36 + 114 * 482 / 964 = 93, and 1000 gives 150. A goal of 36 or less has
  // returned above, so the divisor is never 0 here.
  return single + int(std::lrint(double(MostBalls - single) * (progress - single) / (goal - single)));
}

void TeamChestBallPit::Drop(int count) {
  // The lower bound is the old `_wanted`, so a smaller count changes nothing, and 200 becomes 150.
  // If Rain is running already, raising the number is enough, as its loop reads it anew after each
  // pause.
  _wanted = std::clamp(count, _wanted, MostBalls);
  if (_count < _wanted && !_raining.IsRunning()) _raining = Start(Rain());
}
void TeamChestBallPit::Fill(int count) {
  // `_count` is also the index of the place, so filling goes on from the balls that are there
  // already.
  for (_wanted = std::clamp(count, _wanted, MostBalls); _count < _wanted;)
    AddBall(ResourcesService::TeamChestBallPitPredeterminedPosition(_count));
}
Routine TeamChestBallPit::Rain() {
  constexpr float pause = 0.06f, small = 0.4f;
  auto& random = Random::Instance();
  while (_count < _wanted) {
    const SceneObject& from = _count % 2 ? *_left : *_right;
    SceneObject& ball = AddBall(from.LocalPosition() + Vec3(random.Float(-0.6f, 0.6f), 0, 0));
    // Replaces the full scale that AddBall has set, so that the ball grows from 0.4 to 0.85 as it
    // falls.
    ball.SetLocalScale(small);
    Tween::ScaleTo(ball, Scale, 0.2f);
    auto& body = *ball.Get<RigidBody2D>();
    body.SetVelocity({random.Float(-1.5f, 1.5f), random.Float(-5, -3)});
    body.SetSpin(random.Float(-400, 400));
    co_await Seconds(pause);
  }
}
SceneObject& TeamChestBallPit::AddBall(Vec3 place) {
  SceneObject& ball = Instantiate(_ball, &Object());
  ball.SetLocalPosition(place);
  ball.SetLocalScale(Scale);
  ball.SetLocalRotation(FromEuler({0, 0, Random::Instance().Float(0, 360)}));
  LiftToDialog(ball);
  ++_count;
  return ball;
}
}  // namespace game
