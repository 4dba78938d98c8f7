#pragma once
#include "ui/counters/CoinPanel.h"

namespace game {
// The coins in the top area of the home screen.
class MainSceneCoinPanel final : public CoinPanel {
 public:
  void Initialize() override;
  void PlayCoinCollectSequence(Vec3 startPosition, int claimCoinAmount, int coinAssetCount, Callback<> onComplete);
};
}  // namespace game
