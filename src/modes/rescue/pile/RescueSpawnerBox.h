#pragma once
#include <optional>

#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "modes/rescue/layout/RescueLayout.h"

namespace game {
// A small box beside the board, closed on three sides, out of which things are thrown. What leaves it through its mouth
// is on the board.
class RescueSpawnerBox {
 public:
  // `data` is in the units of `board`, the root of the layout.
  RescueSpawnerBox(const RescueSpawnerData& data, SceneObject& board);
  ~RescueSpawnerBox();
  // A place where a circle meets nothing that has been thrown: the middle, or the first of some random ones.
  std::optional<Vec2> TryGetFreeSpot(float radius, bool isRandom, IRandom& random) const;

 private:
  Vec2 RandomPoint(float radius, IRandom& random) const;

  const Vec2 _interior;  // width of the mouth, and depth
  Ref<SceneObject> _root;
};
}  // namespace game
