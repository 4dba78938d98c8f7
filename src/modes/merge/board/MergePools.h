#pragma once
#include <string>

#include "foundation/pools/PoolingManager.h"
#include "gameplay/effects/PoolableParticle.h"

namespace game {
// The items and effects of the merge board come from pools, because a throw or merge must never cost a frame. The pools
// are filled when the board is first opened.
class MergePools final : public Service<MergePools, ServiceScopeType::MainSceneScope> {
 public:
  MergePools();

  // `name` is that of a template in Dialogs/Merge.
  template <class T>
  T& Spawn(const std::string& name, SceneObject& parent) const {
    return static_cast<T&>(SpawnAt(name, parent));
  }
  // An effect that goes back to its pool by itself. `order` is the first one of the dialog in which it is seen.
  PoolableParticle& Play(const std::string& name, SceneObject& parent, Vec3 localPosition, int order) const;

 private:
  static PoolableObject& SpawnAt(const std::string& name, SceneObject& parent);
};
}  // namespace game
