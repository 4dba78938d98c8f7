#pragma once
#include <vector>

#include "engine/core/Event.h"
#include "engine/drawing/Sorting.h"
#include "ui/counters/TopAreaPanel.h"

namespace engine {
class ParticleSystem;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;

// Shows how many coins the player has. Won coins fly to it one by one, and each is counted when it lands.
class CoinPanel : public TopAreaPanel {
 public:
  virtual void Initialize();
  void Disabled() override;

  void RefreshViewWithoutDelayedCoins();
  // Draws the lowest part of the panel at this order; the other parts keep their distance above it.
  void SetSorting(SortingLayer layer, int order);

 protected:
  // How far the coins spread around their start before they fly to the panel.
  struct Spread {
    Vec2 From, To;
  };
  // Shows the amount, as in "+100", at `startPosition` and lets the coins fly to the panel, also while that moves. The
  // caller must have delayed the coins (DelayedRewardService); each coin that lands releases its share. If the sequence
  // is killed, the coins that still fly disappear and are counted at once.
  Sequence PlayCoinCollectAnimation(Vec3 startPosition, int claimCoinAmount, int coinAssetCount, const Spread& spread,
                                    SceneObject& parent, SortingLayer layer);
  void KillCollectSequences();
  void RefreshView();
  ActionButton& ShopButton() const;

 private:
  void ListenToInventory();
  void AddCoin(const Sequence& sequence, int index, int coins, Vec3 startPosition, const Spread& spread,
               SceneObject& parent, SortingLayer layer);
  void PlayHitAnimation();

  Ref<ParticleSystem> _coinHitParticle;
  Ref<TextRenderer> _coinAmountText;
  Ref<ActionButton> _shopButton;
  std::vector<Sequence> _coinCollectSequences;
  long _lastFrame = -2;  // of the last bounce
  Subscription _delayedRewardsChanged, _coinsAmountChanged, _scopeCreated;
  FIELDS(Component, _coinHitParticle, _coinAmountText, _shopButton)
};
}  // namespace game
