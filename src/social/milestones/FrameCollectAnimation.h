#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// The player's picture in a frame that he has just won. It outlives the dialog that shows it, and flies to the profile
// at the top of the home screen.
class FrameCollectAnimation final : public Component {
 public:
  void Initialize(int frameId);
  void SetSortingOrder(int order);
  // Every other picture of the player follows when this one has arrived.
  void Equip();
  // Destroys the object at the end.
  Sequence Fly();
  void Destroyed() override;

 private:
  int _frameId = 0;
};
}  // namespace game
