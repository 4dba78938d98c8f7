#include "mainscene/toparea/LifeAnimation.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/rewards/DelayedRewardService.h"
#include "mainscene/toparea/LifePanel.h"
#include "startup/AudioService.h"
#include "startup/HapticFeedbackService.h"
#include "startup/InboxService.h"
#include "startup/LifeService.h"

namespace game {
COMPONENT(LifeAnimation);

void LifeAnimation::StartAnimation(SortingLayer layer, LifePanel& panel, int unlimitedLifeAmount, int lifeAmount) {
  _infiniteIcon->Object().SetActive(unlimitedLifeAmount != 0);
  for (const auto& renderer : {_heartSpriteRenderer, _infiniteIcon}) renderer->SetLayer(layer);
  AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Pop);

  const Vec3 endScale = panel.Object().LocalScale();
  _claimSequence = Sequence::Create(this)
                       .Insert(0, Tween::ScaleTo(Object(), endScale * 1.2f, 8 / 60.f).SetEase(Ease::OutSine))
                       .Insert(0, Tween::MoveTo(Object(), panel.GetLifeIconPosition(), 35 / 60.f).SetEase(Ease::InSine))
                       .Insert(0.3f, Tween::ScaleTo(Object(), endScale, 0.25f).SetEase(Ease::InSine))
                       .OnComplete({&panel, [this, &panel, unlimitedLifeAmount, lifeAmount] {
                                      Arrive(panel, unlimitedLifeAmount, lifeAmount);
                                    }});
}

void LifeAnimation::Arrive(LifePanel& panel, int unlimitedLifeAmount, int lifeAmount) {
  const int room = LifeService::MaxLifeAmount() - LifeService::Instance().VisualLifeAmount();
  const int fitting = std::min(lifeAmount, room);
  if (fitting > 0) DelayedRewardService::Instance().DecreaseDelayedReward(InventoryType::Life, fitting);
  if (fitting < lifeAmount) InboxService::Instance().UpdateDelayedInboxLifeCount(fitting - lifeAmount);
  AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Hit);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  panel.PlayHitAnimation(unlimitedLifeAmount);
  Object().Destroy();
}
}  // namespace game
