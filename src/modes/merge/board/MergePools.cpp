/*
 * Fills a pool for each listed template when the service is made, then hands out items and effects
 * by their short names. Filling and spawning both build the path with PathOf, so a name leads to
 * the same pool in both.
 */
#include "modes/merge/board/MergePools.h"

#include "foundation/pools/PoolingServices.h"

namespace game {
static std::string PathOf(const std::string& name) {
  return "Dialogs/Merge/" + name;
}

MergePools::MergePools() {
  // The number is the count passed to InitializePool. A new template for the board belongs here
  // too, so that its pool is filled before play.
  static constexpr std::pair<const char*, int> templates[] = {{"MergeItem", 43},
                                                              {"MergeWeak", 5},
                                                              {"MergeMid", 3},
                                                              {"MergeStrong", 2},
                                                              {"MergeBoxOpen", 4},
                                                              {"MergeBoxBreak", 2},
                                                              {"MergeTrail", 6},
                                                              {"LuckyText", 3},
                                                              {"MergeEnergyBolt", 10},
                                                              {"MergeNewItemTrailParticle", 1},
                                                              {"MergeNewItemHitParticle", 1}};
  for (const auto& [name, count] : templates) MainScenePoolingService::Instance().InitializePool(PathOf(name), count);
}

PoolableObject& MergePools::SpawnAt(const std::string& name, SceneObject& parent) {
  return MainScenePoolingService::Instance().Spawn(PathOf(name), &parent);
}

// Place and order are set before Play, so the effect starts where it belongs. The caller may go on
// steering the returned particle, as the trail of a new step does.
PoolableParticle& MergePools::Play(const std::string& name, SceneObject& parent, Vec3 localPosition, int order) const {
  auto& particle = Spawn<PoolableParticle>(name, parent);
  particle.Object().SetLocalPosition(localPosition);
  particle.AddSortingOffset(order);
  particle.Play();
  return particle;
}
}  // namespace game
