/*
 * Adds the shop button and the coin flight of the home screen to the common coin panel, and makes
 * this panel the scene's counter.
 */
#include "mainscene/toparea/MainSceneCoinPanel.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "mainscene/MainSceneStateService.h"
#include "ui/ShopService.h"
#include "ui/counters/CoinPanelService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(MainSceneCoinPanel);

void MainSceneCoinPanel::Initialize() {
  CoinPanel::Initialize();
  CoinPanelService::Instance().SetSceneCounter(*this);
  // Without a shop service the button is inactive; the action below relies on that when it
  // dereferences Find().
  ShopButton().Object().SetActive(ShopService::Find());
  ShopButton().AssignLockCheck(MainSceneStateService::LockCheck(&MainSceneStateService::PageLock));
  ShopButton().AssignAction([] { ShopService::Find()->TriggerShopDialog(ShopTrigger::Shop); });
}

void MainSceneCoinPanel::PlayCoinCollectSequence(Vec3 startPosition, int claimCoinAmount, int coinAssetCount,
                                                 Callback<> onComplete) {
  constexpr Spread spread{{-1.5f, -1.8f}, {0.5f, 0.8f}};
  // The caller's callback is attached to the animation that comes back from the call, so it runs
  // when that completes, not when the coins set off.
  PlayCoinCollectAnimation(startPosition, claimCoinAmount, coinAssetCount, spread, *Object().Parent(), SortingLayer::UI)
      .OnComplete(std::move(onComplete));
}
}  // namespace game
