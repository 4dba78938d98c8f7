#pragma once
#include <random>

#include "engine/device/Keyboard.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/input/Input.h"
#include "tests/support/LongRuns.h"
#include "ui/interactables/ButtonBase.h"

namespace game {
// A child with a phone: touches anywhere and at any time, two fingers, touches that the system takes away, the back
// key.
class Child {
 public:
  explicit Child(int name) : _random(SeedOf(name)) {}
  // Feeds what the child does in one frame.
  void Play() {
    auto& input = Input::Instance();
    const int finger = Number(2);
    const Vec2 pixel(Number(engine::Screen::Instance().Width()), Number(engine::Screen::Instance().Height()));
    const int what = Number(100);
    if (what < 2) return input.CancelAll();
    if (what < 5) return input.Feed(Key::Back);
    if (what < 7) return Keyboard::Instance().Type("a\xF0\x9F\x98\x80<b>\n");
    if (what < 40) return;
    Finger& its = _fingers[finger];
    if (!its.IsDown) {
      // Most touches aim at a button.
      const auto buttons = Scene::Instance().Root().GetAllInTree<ButtonBase>(false);
      const bool isAimed = what < 80 && !buttons.empty();
      its.At = isAimed ? PixelOf(*buttons[size_t(Number(int(buttons.size())))]) : pixel;
    } else if (Number(4) == 0) {
      its.At = pixel;  // the finger slides to another place
    }
    const TouchPhase phase = !its.IsDown ? TouchPhase::Began : Number(3) ? TouchPhase::Ended : TouchPhase::Moved;
    its.IsDown = phase != TouchPhase::Ended;
    input.Feed(finger + 1, phase, its.At);
  }

  // A random number from 0 to `below` - 1, from the child's own generator.
  int Number(int below) { return int(_random() % unsigned(below)); }

 private:
  static Vec2 PixelOf(const ButtonBase& button) { return Camera::Main()->WorldToScreen(button.Object().Position()); }

  std::minstd_rand _random;
  struct Finger {
    bool IsDown = false;
    Vec2 At{0};
  };
  Finger _fingers[2];
};
}  // namespace game
