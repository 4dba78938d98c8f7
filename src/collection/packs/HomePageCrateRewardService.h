#pragma once
#include "player/ControllerInjectorBase.h"
#include "player/RewardData.h"

namespace game {
// A hard level brings the card pack whose sign its crate carries at home.
class HomePageCrateRewardService final
    : public ControllerInjectorBase<HomePageCrateRewardService, ServiceScopeType::ApplicationScope> {
 public:
  // The claim under which CardPacks keeps the pack until the crate shows it.
  static constexpr const char* Claim = "HomePageCrateCollectionPack";
  // The pack of the level that waits at home or is played; IsNothing for most.
  static RewardData PackInCrate();
  void OnLevelWon(int starCount) override;
};
}  // namespace game
