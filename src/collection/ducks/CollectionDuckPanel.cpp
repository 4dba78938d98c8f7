/*
 * Keeps a counter of the player's ducks up to date and slides it in and out at the right edge of
 * the screen. Its subscriptions all lead to RefreshView, which reads the amounts afresh from the
 * services, so no count is stored here. Show sets the starting place itself, while Hide starts
 * from wherever the panel is.
 */
#include "collection/ducks/CollectionDuckPanel.h"

#include "collection/ducks/DuckChestService.h"
#include "collection/season/CollectionService.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/LocalizationUtils.h"
#include "player/DelayedRewardService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(CollectionDuckPanel);

void CollectionDuckPanel::Created() {
  _amountChanged = DuckChestService::Instance().OnDuckAmountChanged.Subscribe({this, [this] { RefreshView(); }});
  _stageCompleted = CollectionService::Instance().OnFirstStageCompleted.Subscribe({this, [this] { RefreshView(); }});
  // Nobody knows what second cards are worth before the season's cards are there.
  _stateChanged = CollectionService::Instance().StateChanged.Subscribe({this, [this] { RefreshView(); }});
  _delayedChanged =
      DelayedRewardService::Instance().OnDelayedRewardsChanged.Subscribe({this, [this](InventoryType type, int) {
    if (type == InventoryType::Duck) RefreshView();
  }});
  RefreshView();
}
void CollectionDuckPanel::RefreshView() {
  // Ducks on their way are in the total already: 120 in all with 20 still flying shows 100. The
  // max keeps the text from falling below zero.
  const int onTheirWay = DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Duck);
  _duckAmountText->SetText(
      LocalizationUtils::ToGroupedString(std::max(DuckChestService::Instance().GetTotalDuckCount() - onTheirWay, 0)));
}

Tween CollectionDuckPanel::Show() {
  constexpr float belowEdge = 1.93f, inside = 2.55f, beyond = 1.7f;
  const auto& camera = CameraService::Instance();
  const float right = camera.ScreenWidth() / 2;
  Object().SetLocalPosition({right + beyond, camera.GetTopPosition(true) - belowEdge, 0});
  // It ends at right + 1.7 - 2.55 - 0.9, which is 1.75 inside the edge. Hide adds 4 to that and so
  // leaves it 2.25 outside.
  return Slide(right + beyond - inside - 0.9f, Ease::OutSine);
}
Tween CollectionDuckPanel::Hide() {
  return Slide(Object().LocalPosition().x + 4, Ease::InSine);
}
Tween CollectionDuckPanel::Slide(float x, Ease ease) {
  return Tween::MoveLocalTo(Object(), Axis::X, x, 0.35f).SetEase(ease);
}

void CollectionDuckPanel::PlayHitAnimation() {
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  _hitParticle->Play();
  // Ends the bounce of the duck before, so that two sequences don't scale the panel at once.
  _hit.Complete();
  _hit = Sequence::Create(this).Append(Tween::ScaleTo(Object(), 0.9f, 0.1f)).Append(Tween::ScaleTo(Object(), 1, 0.1f));
}
}  // namespace game
