#pragma once
#include <memory>
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "foundation/containers/LockCounter.h"

namespace game {
struct MatchItemData;

struct UnlockedItem {
  std::shared_ptr<const MatchItemData> Data;
  float Scale = 1;  // in addition to the scale with which the item fills its place
};

// The things of a new pack. They float over their dialog, two in each row, and fly to the play button after it has
// closed. No other popup comes while they exist.
class PackJourneyItems final : public Component {
 public:
  static PackJourneyItems& Create(const std::vector<UnlockedItem>& items, Vec3 dialogPosition);

  const std::vector<Ref<SceneObject>>& Holders() const { return _holders; }
  void PlayIdleAnimations();
  // Lets the things fly to the play button, and then destroys them. All buttons are locked until then.
  void PlayCollectAnimation();

 private:
  void Add(const UnlockedItem& item, Vec3 dialogPosition);
  void Float(SceneObject& holder, float phase);

  std::vector<Ref<SceneObject>> _holders;
  std::vector<Tween> _idleAnimations;
  std::vector<LockHold> _locks;
};
}  // namespace game
