#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
class ActionButton;

// What the next win brings: 1, 2, 4, 6 or 10 balls. A small ship hovers over the number at which the player's streak
// stands.
class SpaceTripMultiplierBar final : public Component {
 public:
  // `animated`: the streak has just grown, and the ship flies to its new place.
  void Initialize(int winStreak, bool animated = false);
  void Destroyed() override { _sequence.Kill(); }

  // Explains the balls, above the button that counts them.
  static void ShowTooltip(ActionButton& button, SceneObject& parent);

 private:
  void SetMultiplier(int index);
  Vec3 PlaceOver(int index) const;

  std::vector<Ref<SceneObject>> _passiveMultipliers, _activeMultipliers;
  Ref<SceneObject> _ship;
  Sequence _sequence;
  FIELDS(Component, _passiveMultipliers, _activeMultipliers, _ship)
};
}  // namespace game
