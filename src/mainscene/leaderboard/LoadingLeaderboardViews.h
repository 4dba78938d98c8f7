#pragma once
#include "ui/LoadingAnimationContainer.h"
#include "ui/scroll/LeaderboardBaseView.h"

namespace game {
// Says what the player is waiting for: the lists, or the beginning of the new season.
class LoadingLeaderboardView final : public LeaderboardInnerView {
 public:
  void HideScrollButtons() override {}

 protected:
  void ShowInternal(bool show) override;

 private:
  Ref<LoadingAnimationContainer> _loadingAnimationContainer;
  FIELDS(LeaderboardInnerView, _loadingAnimationContainer)
};

// Shown while the lists cannot be fetched.
class NoConnectionLeaderboardView final : public LeaderboardInnerView {
 public:
  void Initialize() override;
  void HideScrollButtons() override {}
};
}  // namespace game
