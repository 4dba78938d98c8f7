#pragma once
#include <functional>
#include <string>

#include "engine/core/Event.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
class RivetPassInfoDialog;

// Teaches the season pass in its own dialog: the player claims his first reward, reads how it works, and taps what the
// premium pass would bring.
class RivetPassTutorialController final : public TutorialBase {
 public:
  explicit RivetPassTutorialController(RivetPassInfoDialog& dialog) : _dialog(&dialog) {}
  Routine Start() override;

 private:
  // Points at `target` until `isDone`.
  Routine Teach(Ref<SceneObject> target, std::string term, Vec2 window, std::function<bool()> isDone);

  const Ref<RivetPassInfoDialog> _dialog;
  Subscription _touched;
  bool _isTouched = false;
};
}  // namespace game
