/*
 * Flies a heart to the life panel and hands over its held rewards when it lands. StartAnimation()
 * takes the free time out of DelayedRewardService at once, but only notes the lives in
 * _lifeAmount. Arrive() and Destroyed() both go through ReleaseLives(), which empties that field,
 * so the lives are counted once, whichever comes first.
 */
#include "mainscene/toparea/LifeAnimation.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/Frames.h"
#include "mainscene/toparea/LifePanel.h"
#include "player/InboxService.h"
#include "player/LifeService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(LifeAnimation);

void LifeAnimation::StartAnimation(SortingLayer layer, LifePanel& panel, int unlimitedLifeAmount, int lifeAmount) {
  _lifeAmount = lifeAmount;
  _freeTime = DelayedRewardService::Instance().TakeOver(InventoryType::UnlimitedLife, unlimitedLifeAmount);
  _infiniteIcon->Object().SetActive(unlimitedLifeAmount != 0);
  for (const auto& renderer : {_heartSpriteRenderer, _infiniteIcon}) renderer->SetLayer(layer);
  AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Pop);

  // The heart ends at the panel's own scale, after growing to 1.2 times that. Growth and flight
  // both start at 0 and overlap; arrival waits for the whole sequence.
  const Vec3 endScale = panel.Object().LocalScale();
  _claimSequence =
      Sequence::Create(this)
          .Insert(0, Tween::ScaleTo(Object(), endScale * 1.2f, Frames(8)).SetEase(Ease::OutSine))
          .Insert(0, Tween::MoveTo(Object(), panel.GetLifeIconPosition(), Frames(35)).SetEase(Ease::InSine))
          .Insert(0.3f, Tween::ScaleTo(Object(), endScale, 0.25f).SetEase(Ease::InSine))
          .OnComplete({&panel, [this, &panel] { Arrive(panel); }});
}

// The rewards are released before PlayHitAnimation(), because that redraws the panel from the
// visual amounts, which would otherwise still lack them.
void LifeAnimation::Arrive(LifePanel& panel) {
  ReleaseLives();
  _freeTime.Release();
  AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Hit);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  panel.PlayHitAnimation();
  Object().Destroy();
}

// If the heart is destroyed in flight, its lives are counted all the same.
void LifeAnimation::Destroyed() {
  _claimSequence.Kill();
  if (!ScopeManager::Instance().AreScopesClosing()) ReleaseLives();
  _freeTime.Release();
}

void LifeAnimation::ReleaseLives() {
  // The exchange leaves 0 behind, so a second call counts nothing more. Example: with 3 lives in
  // the heart, a maximum of 5 and 4 shown, the room is 1, so 1 life is released and the inbox
  // count gets 1 - 3 = -2.
  const int lives = std::exchange(_lifeAmount, 0);
  const int room = LifeService::MaxLifeAmount() - LifeService::Instance().VisualLifeAmount();
  const int fitting = std::min(lives, room);
  DelayedRewardService::Instance().TakeOver(InventoryType::Life, fitting).Release();
  if (fitting < lives) InboxService::Instance().UpdateDelayedInboxLifeCount(fitting - lives);
}
}  // namespace game
