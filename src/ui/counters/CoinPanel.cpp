/*
 * Shows the player's coins and lets won coins fly to the counter. Coins in flight are already in
 * the inventory, so the text leaves them out until the coin that carries them lands. The collect
 * animation splits the amount among the flying coins, and each landing releases its part,
 * refreshes the counters and may bounce the panel. The sequences are kept so that disabling the
 * panel can end them.
 */
#include "ui/counters/CoinPanel.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/core/Random.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/text/TextRenderer.h"
#include "foundation/helpers/Frames.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/visuals/SortingExtensions.h"
#include "player/DelayedRewardService.h"
#include "player/InventoryService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/counters/CoinCollectAnimation.h"
#include "ui/counters/CoinPanelService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
constexpr float CoinScale = 0.75f;

Vec3 RandomOffset(Vec2 from, Vec2 to) {
  auto& random = Random::Instance();
  const float x = random.Float(from.x, to.x);
  return {x, random.Float(from.y, to.y), 0};
}
}  // namespace

void CoinPanel::Initialize() {
  CoinPanelService::Instance().Register(*this);
  RememberRestScale();
  _delayedRewardsChanged =
      DelayedRewardService::Instance().OnDelayedRewardsChanged.Subscribe({this, [this](InventoryType type, int) {
    if (type == InventoryType::Coin) RefreshView();
  }});
  // Without a player's scope there is no inventory to ask yet; the subscription below then catches
  // up when the scope is created.
  if (ScopeManager::Instance().IsScopeActive(ServiceScopeType::UserDataScope)) {
    ListenToInventory();
    RefreshView();
  }
  // When another player signs in, his scope has another inventory.
  _scopeCreated = ScopeManager::Instance().OnScopeCreated.Subscribe({this, [this](ServiceScopeType type) {
    if (type == ServiceScopeType::UserDataScope) ListenToInventory();
  }});
}
void CoinPanel::ListenToInventory() {
  // Assigning replaces the subscription to the former inventory.
  _coinsAmountChanged = InventoryService::Instance().OnCoinsAmountChanged.Subscribe({this, [this] { RefreshView(); }});
}
void CoinPanel::Disabled() {
  // Killing the sequences also removes coins and labels that are still on their way.
  KillCollectSequences();
}

void CoinPanel::RefreshView() {
  // With 500 coins in the inventory and 100 in flight, the counter shows 400.
  const int flying = DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Coin);
  _coinAmountText->SetText(LocalizationUtils::ToGroupedString(InventoryService::Instance().Coins() - flying));
}
void CoinPanel::RefreshViewWithoutDelayedCoins() {
  // Shows the full amount even while coins fly; the next RefreshView takes those off again.
  _coinAmountText->SetText(LocalizationUtils::ToGroupedString(InventoryService::Instance().Coins()));
}
void CoinPanel::SetSorting(SortingLayer layer, int order) {
  SortingExtensions::SetSortingLayer(Object(), layer);
  SortingExtensions::AddSortingOffset(Object(), order - SortingExtensions::GetMinSortingOrder(Object()));
}

Sequence CoinPanel::PlayCoinCollectAnimation(Vec3 startPosition, int claimCoinAmount, int coinAssetCount,
                                             const Spread& spread, SceneObject& parent, SortingLayer layer) {
  AudioService::Instance().Play(AudioTag::Main_Reward_Coins);
  auto& gain = Instantiate<TextRenderer>("UI/MainScene/CoinGainText", &parent);
  SceneObject& label = gain.Object();
  label.SetPosition(startPosition + Vec3(0, -1.2f, 0));
  gain.SetLayer(layer);
  gain.SetText("+" + LocalizationUtils::ToGroupedString(claimCoinAmount));
  gain.SetAlpha(0);

  const Sequence sequence = Sequence::Create(this)
                                .Insert(Frames(16), Tween::FadeTo(gain, 1, Frames(10)))
                                .Insert(Frames(16), Tween::ScaleTo(label, 1, Frames(10)))
                                .Insert(Frames(27), Tween::MoveLocalTo(label, Axis::Y, 0.75f, Frames(67)).SetRelative())
                                .Insert(Frames(63), Tween::FadeTo(gain, 0, Frames(32)))
                                .OnKill({&label, [&label] { label.Destroy(); }});
  // Whole coins only, so the last sprite takes the rest: 100 among 8 gives seven times 12 and then
  // 16. With fewer coins than sprites the share is 0 and the last sprite carries them all. The
  // check keeps a count of 0 from being divided by.
  const int share = coinAssetCount ? claimCoinAmount / coinAssetCount : 0;
  for (int i = 0; i < coinAssetCount; ++i) {
    const bool isLast = i == coinAssetCount - 1;
    AddCoin(sequence, i, isLast ? claimCoinAmount - share * i : share, startPosition, spread, parent, layer);
  }
  // Sequences that have ended are dropped here, so the list does not grow with each claim.
  std::erase_if(_coinCollectSequences, [](const Sequence& old) { return !old.IsActive(); });
  _coinCollectSequences.push_back(sequence);
  return sequence;
}

// The coin appears, drifts away from the others, and flies to the panel.
void CoinPanel::AddCoin(const Sequence& sequence, int index, int coins, Vec3 startPosition, const Spread& spread,
                        SceneObject& parent, SortingLayer layer) {
  auto& coin = Instantiate<CoinCollectAnimation>("UI/MainScene/CoinCollectAnimation", &parent);
  SceneObject& object = coin.Object();
  object.SetPosition(startPosition + RandomOffset(Vec2(-0.3f), Vec2(0.3f)));
  object.SetLocalScale(0.7f * CoinScale);
  // From here on the share belongs to this coin, and is released even if the coin is destroyed on
  // its way.
  coin.Carry(DelayedRewardService::Instance().TakeOver(InventoryType::Coin, coins));
  coin.SetSortingLayer(layer);
  // Hidden until its turn in the sequence comes.
  object.SetActive(false);

  // Coin 0 appears at once and flies for 26 frames; coin 2 appears after 10 and flies for 32. The
  // flights all begin at second 1, so the landings come 3 frames apart.
  const float appears = Frames(float(5 * index)), flight = Frames(float(26 + 3 * index));
  const Vec3 drift = object.LocalPosition() + RandomOffset(spread.From, spread.To);
  const auto land = [this, coin = Ref(&coin)] {
    // Released before PlayHitAnimation refreshes the text, or the counter would still leave this
    // share out.
    coin->Arrive();
    PlayHitAnimation();
    coin->DestroyAnimation();
  };
  sequence.CallAt(appears, {&object, [&object] { object.SetActive(true); }})
      .Insert(appears, Tween::MoveLocalTo(object, drift, 1).SetEase(Ease::OutSine))
      .Insert(appears, Tween::ScaleTo(object, CoinScale, 1).SetEase(Ease::OutSine))
      .Insert(1, coin.FlyTo(_coinHitParticle->Object(), flight))
      .CallAt(1 + flight, {this, land})
      .OnKill({&object, [&object] { object.Destroy(); }});
}

void CoinPanel::PlayHitAnimation() {
  CoinPanelService::Instance().UpdateCoinViews();
  RefreshView();
  // Two coins that land together bounce the panel only once.
  const long frame = Clock::Instance().FrameNumber();
  // Only a bounce moves _lastFrame: of landings in frames 10, 11 and 12, the second is skipped and
  // the third bounces again.
  if (frame - _lastFrame <= 1) return;
  _lastFrame = frame;
  // Back to the rest scale first, so that each bounce starts from the same size, even when the
  // last one is not over.
  Object().SetLocalScale(RestScale());
  Bounce();
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  _coinHitParticle->Play();
}

ActionButton& CoinPanel::ShopButton() const {
  return *_shopButton;
}
void CoinPanel::KillCollectSequences() {
  // The member is emptied before the first Kill, so a callback that changes it cannot disturb the
  // loop.
  for (const Sequence& sequence : std::exchange(_coinCollectSequences, {})) sequence.Kill();
}
}  // namespace game
