/*
 * Slides the coin counter over the page's title while coins fly to it, and back when no flight is
 * left. Overlapping calls of Collect share the count in `_flights`.
 */
#include "social/teams/SocialCoinPanel.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "player/DelayedRewardService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SocialCoinPanel);

void SocialCoinPanel::Initialize() {
  CoinPanel::Initialize();
  ShopButton().Object().SetActive(false);
  // Slide derives both ends from this place, so a slide that is cut short cannot shift the panel
  // for good.
  _hiddenPlace = Object().LocalPosition();
}

void SocialCoinPanel::Collect(Vec3 startPosition, int coins) {
  constexpr Spread spread{Vec2(-0.25f), Vec2(0.25f)};
  ++_flights;
  DelayedRewardService::Instance().IncreaseDelayedReward(InventoryType::Coin, coins);
  Slide(true);
  PlayCoinCollectAnimation(startPosition, coins, coins, spread, *Object().Parent(), SortingLayer::UI)
      .OnComplete({this, [this] { Start(HideAfterLast()); }});
}
Routine SocialCoinPanel::HideAfterLast() {
  co_await Seconds(0.35);
  // With two flights in the air the first to end leaves 1 and the panel stays; the second reaches
  // 0 and hides it.
  if (--_flights == 0) Slide(false);
}
void SocialCoinPanel::Slide(bool isShown) {
  constexpr Vec3 way(0, -3, 0);
  constexpr float seconds = 0.35f;
  _slide.Kill();
  _slide = Sequence::Create(this)
               .Append(Tween::MoveLocalTo(Object(), isShown ? _hiddenPlace + way : _hiddenPlace, seconds))
               .Join(Tween::FadeTo(*_title, isShown ? 0 : 1, seconds))
               .SetEase(Ease::OutSine);
}
}  // namespace game
