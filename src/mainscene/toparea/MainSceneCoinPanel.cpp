#include "mainscene/toparea/MainSceneCoinPanel.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "ui/counters/CoinPanelService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(MainSceneCoinPanel);

void MainSceneCoinPanel::Initialize() {
  CoinPanel::Initialize();
  CoinPanelService::Instance().SetSceneCounter(*this);
  // PENDING(shop): the button opens ShopService.TriggerShopDialog, unless MainSceneStateService.PageLock is held
  ShopButton().Object().SetActive(false);
}

// PENDING(social): the social page has a coin panel of its own, whose coins spread otherwise and which
// SocialPage.TryHideCoinPanel takes away
void MainSceneCoinPanel::PlayCoinCollectSequence(Vec3 startPosition, int claimCoinAmount, int coinAssetCount,
                                                 Callback<> onComplete) {
  constexpr Spread spread{{-1.5f, -1.8f}, {0.5f, 0.8f}};
  PlayCoinCollectAnimation(startPosition, claimCoinAmount, coinAssetCount, spread, *Object().Parent(), SortingLayer::UI)
      .OnComplete(std::move(onComplete));
}
}  // namespace game
