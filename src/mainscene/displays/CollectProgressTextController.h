#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// The "+30" beside the little things that fly into a tile. With a multiplier it shows "+10" first, until a badge with
// "x3" flies onto it.
class CollectProgressTextController {
 public:
  // `progress` is the whole amount, including the multiplier.
  explicit CollectProgressTextController(int progress, int multiplier = 1, Callback<> onMultiplierHit = {})
      : _progress(progress), _multiplier(multiplier), _onMultiplierHit(std::move(onMultiplierHit)) {}

  // How many seconds the things wait until they leave together with the text.
  float MoveWait() const { return HasBadge() ? 1.23f : 0.4f; }
  // `first` is the place of the first thing in `parent`, and `side` the direction to the middle of the screen.
  Sequence Play(SceneObject& parent, Vec3 first, float side) const;

 private:
  bool HasBadge() const { return _multiplier > 1; }
  void AddBadge(const Sequence& all, SceneObject& text, Vec3 first, float side) const;

  int _progress, _multiplier;
  Callback<> _onMultiplierHit;
};
}  // namespace game
