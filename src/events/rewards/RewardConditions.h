#pragma once
#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"

namespace game {
// What the player can see now decides in which things events pay him (ConditionalRewards.h): card packs while a
// collection is played, and energy while a merge event is. Events hear of a change through their base, which also picks
// their rewards anew.
class RewardConditions final : public Service<RewardConditions, ServiceScopeType::ApplicationScope> {
 public:
  RewardConditions();

  bool CanShowPacks() const;
  bool CanShowEnergy() const { return _canShowEnergy; }
  // A collection or merge event has begun or ended.
  Event<> Changed;

  // Called by the merge event whenever this may have changed. The collection tells CardPacks instead.
  void SetCanShowEnergy(bool canShowEnergy);

 private:
  bool _canShowEnergy = false;
  Subscription _packsChanged;
};
}  // namespace game
