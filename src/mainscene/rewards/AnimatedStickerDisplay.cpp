#include "mainscene/rewards/AnimatedStickerDisplay.h"

#include <AudioTags.h>

#include "engine/core/Random.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/helpers/BezierUtils.h"
#include "mainscene/rewards/RewardDisplayUtils.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(AnimatedStickerDisplay);

static void Tell(AudioTag tag) {
  AudioService::Instance().Play(tag);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
}

void AnimatedStickerDisplay::Initialize(const RewardData& reward, Vec3 localPosition, float scale) {
  Object().SetLocalPosition(localPosition);
  Object().SetLocalScale(scale);
  _rewardIcon->SetSprite(RewardDisplayUtils::Instance().GetStickerSprite(reward.RewardType));
  _amountText->SetText(RewardDisplayUtils::GetAmountText(reward));
}
void AnimatedStickerDisplay::Initialize(const StickerRewardDisplay& sticker, float above) {
  Initialize(sticker.Reward(), Vec3(0));
  Object().SetPosition(sticker.Object().Position() + Vec3(0, above, 0));
}
void AnimatedStickerDisplay::SetSorting(SortingLayer layer, int order) {
  const auto set = [&](Renderer& renderer, int above) {
    renderer.SetLayer(layer);
    renderer.SetOrder(order + above);
  };
  set(*_rewardIcon, 0);
  set(*_amountText, 1);
  for (const auto& particles : _particleRenderers) set(*particles, 2);
}

Sequence AnimatedStickerDisplay::FadeOut(float at, float seconds) {
  return Sequence::Create(this)
      .Insert(at, Tween::FadeTo(*_rewardIcon, 0, seconds))
      .Insert(at, Tween::FadeTo(*_amountText, 0, seconds))
      .OnComplete({this, [this] { Object().Destroy(); }});
}
Sequence AnimatedStickerDisplay::DoFloatRewardAnimation(const Rise& rise) {
  const Vec3 scale = _scaleContainer->LocalScale();
  _scaleContainer->SetLocalScale(0);
  const auto tell = [] { Tell(AudioTag::Floating_Reward); };
  return FadeOut(rise.GrowSeconds + rise.FadesAfter + 0.1f, rise.Seconds - rise.FadesAfter)
      .Insert(0, Tween::ScaleTo(*_scaleContainer, scale, rise.GrowSeconds).SetEase(_floatingSpawnCurve))
      .Insert(rise.GrowSeconds + 0.1f,
              Tween::MoveTo(Object(), Axis::Y, rise.Height, rise.Seconds).SetRelative().SetEase(Ease::InSine))
      .OnStart(tell)
      .SetTimeScale(rise.Speed);
}
Sequence AnimatedStickerDisplay::DoBlopAndFloatAnimation(const Rise& rise) {
  const auto tell = [] { Tell(AudioTag::Merge_Event_Item_Found_Hit); };
  return FadeOut(rise.GrowSeconds + rise.FadesAfter, rise.Seconds - rise.FadesAfter)
      .Insert(0, Tween::ScaleTo(*_scaleContainer, _scaleContainer->LocalScale() * 1.1f, rise.GrowSeconds)
                     .SetEase(_blopAndFloatScaleCurve))
      .Insert(rise.GrowSeconds,
              Tween::MoveLocalTo(Object(), {0, rise.Height, 0}, rise.Seconds).SetEase(_blopAndFloatYCurve))
      .OnStart(tell)
      .SetTimeScale(rise.Speed);
}

Sequence AnimatedStickerDisplay::DoJumpAndMoveRewardAnimation(Vec3 destination, Vec3 jump) {
  constexpr float seconds = 0.6f, squash = 0.12f, larger = 2.5f, flatter = 1.15f;
  const Vec3 from = Object().Position(), scale = Object().LocalScale() * larger;
  return Sequence::Create(this)
      .Append(Tween::Follow(Object(),
                            BezierUtils::CalculateCubicBezierPath(from, from + Vec3(-1.4f, 1.1f, 0), jump, 25), seconds)
                  .SetEase(Ease::InSine))
      .Join(Tween::ScaleTo(Object(), scale, seconds).SetEase(Ease::Linear))
      .Append(Tween::ScaleTo(Object(), {scale.x * flatter, scale.y / flatter, scale.z}, squash).SetEase(Ease::Linear))
      .Append(Tween::ScaleTo(Object(), scale, squash).SetEase(Ease::Linear))
      .Interval(0.1f)
      .Append(Tween::MoveTo(Object(), destination, seconds).SetEase(Ease::InBack))
      .Join(Tween::ScaleTo(Object(), 0.5f, seconds).SetEase(Ease::InCirc))
      .OnComplete({this, [this] { Object().Destroy(); }});
}

Sequence FloatRewards(SceneObject& place, const std::vector<RewardData>& rewards, int sortingOrder, float speed) {
  constexpr float betweenTwo = 0.45f;
  const Sequence all = Sequence::Create(&place);
  for (size_t i = 0; i < rewards.size(); ++i) {
    auto& sticker = Instantiate<AnimatedStickerDisplay>("UI/MainScene/Event/AnimatedStickerDisplay", &place);
    const float aside = rewards.size() == 1 ? 0 : Random::Instance().Float(0.3f, 0.5f);
    sticker.Initialize(rewards[i], {i % 2 ? aside : -aside, 1, 0});
    sticker.SetSorting(SortingLayer::Dialog, sortingOrder);
    all.Insert(betweenTwo * float(i), sticker.DoFloatRewardAnimation({.Height = 2.5f}));
  }
  return all.SetTimeScale(speed);
}
}  // namespace game
