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

// How many coins the player has. Won coins fly here one by one, and each counts when it lands.
class CoinPanel : public TopAreaPanel {
 public:
  virtual void Initialize();
  void Disabled() override;

  void RefreshViewWithoutDelayedCoins();
  // The lowest of its parts gets that order, the others stay above it.
  void SetSorting(SortingLayer layer, int order);

 protected:
  // How far coins spread from where they come from, before they fly.
  struct Spread {
    Vec2 From, To;
  };
  // "+100" rises at the start, and the coins fly to the panel, wherever it moves. Whoever grants them has delayed them:
  // each lands with its share. Ended early, the coins on their way are gone from sight and counted at once.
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
