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
  float Scale = 1;  // beside that with which it fills its place
};

// The things of a new pack as they float over their dialog, two in each row, and fly to the play button after it. No
// other popup comes while they are there.
class PackJourneyItems final : public Component {
 public:
  static PackJourneyItems& Create(const std::vector<UnlockedItem>& items, Vec3 dialogPosition);

  const std::vector<Ref<SceneObject>>& Holders() const { return _holders; }
  void PlayIdleAnimations();
  // Holds all buttons. At the end they are gone.
  void PlayCollectAnimation();

 private:
  void Add(const UnlockedItem& item, Vec3 dialogPosition);
  void Float(SceneObject& holder, float phase);

  std::vector<Ref<SceneObject>> _holders;
  std::vector<Tween> _idleAnimations;
  std::vector<LockHold> _locks;
};
}  // namespace game
