#include "ui/counters/DialogCoinPanel.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "system/HapticFeedbackService.h"
#include "ui/counters/CoinPanelService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(DialogCoinPanel);

void DialogCoinPanel::Initialize() {
  CoinPanel::Initialize();
  ShopButton().Object().SetActive(false);
  _restPosition = Object().LocalPosition();
}

Vec3 DialogCoinPanel::ShownPosition(float verticalOffset) const {
  const auto* covered = CoinPanelService::Instance().SceneCounter();
  const float x = covered ? covered->Object().Position().x : _restPosition.x;
  return {x, _restPosition.y - verticalOffset, _restPosition.z};
}

void DialogCoinPanel::ShowCoinPanel(float verticalOffset) {
  RefreshView();
  Slide(ShownPosition(verticalOffset));
}
void DialogCoinPanel::ShowCoinPanelInstant(float verticalOffset) {
  RefreshView();
  Put(ShownPosition(verticalOffset));
}
void DialogCoinPanel::HideCoinPanel() {
  Slide(_restPosition);
}
void DialogCoinPanel::HideCoinPanelInstant() {
  KillCollectSequences();
  Put(_restPosition);
}
void DialogCoinPanel::ShowLack() {
  _shake.Complete();
  _shake = Tween::ShakeTurn(Object(), {.Strength = {0, 0, 10}, .Vibrato = 20}, 0.4f);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
}
void DialogCoinPanel::Put(Vec3 at) {
  _slide.Kill();
  Object().SetLocalPosition(at);
}
void DialogCoinPanel::Slide(Vec3 to) {
  _slide.Kill();
  _slide = Tween::MoveLocalTo(Object(), to, 0.35f).SetEase(Ease::OutSine);
}

void DialogCoinPanel::PlayCoinCollectSequence(Vec3 startPosition, int claimCoinAmount, int coinAssetCount,
                                              Callback<> onComplete, float waitAfterFinish) {
  constexpr Spread spread{Vec2(-0.25f), Vec2(0.25f)};
  const auto hide = [this] { HideCoinPanel(); };
  PlayCoinCollectAnimation(startPosition, claimCoinAmount, coinAssetCount, spread, *Object().Parent(),
                           SortingLayer::Dialog)
      .Interval(waitAfterFinish)
      .Call({this, hide})
      .OnKill(std::move(onComplete));
}
}  // namespace game
