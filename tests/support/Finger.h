#pragma once
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "tests/support/World.h"

// A finger that touches points of the world. Each call takes one frame.
struct Finger {
  void operator()(engine::TouchPhase phase, engine::Vec2 at) const {
    engine::Input::Instance().Feed(1, phase, engine::Camera::Main()->WorldToScreen(engine::Vec3(at, 0)));
    Game.Frame();
  }
  // Touches `from` and moves by `step` that many times. The finger stays on the screen.
  void Drag(engine::Vec2 from, engine::Vec2 step, int steps) const {
    (*this)(engine::TouchPhase::Began, from);
    for (int i = 1; i <= steps; ++i) (*this)(engine::TouchPhase::Moved, from + step * float(i));
  }
  // Drags, and lifts the finger while it still moves.
  void Fling(engine::Vec2 from, engine::Vec2 step, int steps) const {
    Drag(from, step, steps);
    (*this)(engine::TouchPhase::Ended, from + step * float(steps));
  }
  World& Game;
};
