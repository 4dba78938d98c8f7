/*
 * Plays the clock's effect: it announces 10 seconds to the timer at once, burns the fuse, then
 * sends the time off as trails and removes the item.
 */
#include "gameplay/boosters/ClockBoosterItem.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/boosters/TimeTrails.h"
#include "gameplay/items/ItemModel.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/timer/GameTimerService.h"
#include "levels/data/ItemTypeService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(ClockBoosterItem);

static constexpr int ExtraTime = 10;

int ClockBoosterItem::ItemType() const {
  return ItemTypeService::ClockBoosterItemIndex;
}

void ClockBoosterItem::PlayBoosterEffect() {
  // Held from the tap until the item is recycled, so the time offer stays locked out while the
  // announced seconds are still on their way.
  _timeOffer = GameplaySceneStateService::Instance().TimeEgoPreventionLock.Hold();
  GameTimerService::Instance().ExpectTime(ExtraTime);
  GameplayAnalyticsService::Instance().RegisterBoosterUsage(BoosterUseType::InGame, InventoryType::TimeBooster);
  AudioService::Instance().Play(AudioTag::Gameplay_Item_Clock_Trigger);
  HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceClockShake());
  const float speed = GameplaySpeedService::Instance().TimeBoosterSpeedMultiplier();
  // The trails start where the clock lies, so its position is read before it is removed.
  const auto goOff = [this, speed] {
    TimeTrails::Fly(TimeTrails::Source::Board, Object().Position(), ExtraTime, speed);
    Remove();
  };
  Burn({.Seconds = 0.5625f,
        .Squeezed = {1.15f, 0.765f, 1.15f},
        .SqueezeSeconds = 0.5625f,
        .SqueezeEase = Ease::InQuad,
        .Speed = speed},
       {this, goOff});
}

void ClockBoosterItem::OnRecycle() {
  BoosterMatchItem::OnRecycle();
  // Releasing here also covers an item that is recycled before its fuse has burnt down.
  _timeOffer.Release();
}
}  // namespace game
