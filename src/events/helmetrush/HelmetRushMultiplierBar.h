#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// What the next won level brings, and how that grows with each one in a row: x1, x2, x4, x6, x10.
class HelmetRushMultiplierBar final : public Component {
 public:
  // The streak that the player has now. With `isAnimated` it has just grown.
  void Show(int winStreak, bool showHelmet, bool isAnimated);
  void Destroyed() override { _moving.Kill(); }

 private:
  void SetMultiplier(int place);

  struct Place : Record {
    Ref<SceneObject> Active, Passive;
    FIELDS(Record, Active, Passive)
  };
  std::vector<Place> _places;
  Ref<SceneObject> _helmet;
  Sequence _moving;
  FIELDS(Component, _places, _helmet)
};
}  // namespace game
