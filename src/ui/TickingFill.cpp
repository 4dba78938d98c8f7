/*
 * Builds a tween that shows a rising number and plays a sound whenever its share of the whole has
 * grown enough since the last sound.
 */
#include "ui/TickingFill.h"

#include <AudioTags.h>

#include "system/AudioService.h"

namespace game {
Tween FillWithTicks(Life& owner, const TickingFill& fill, std::function<void(float value)> show) {
  struct Shown {
    float Value, LastTick;
  };
  const auto shown = std::make_shared<Shown>(fill.From, fill.From / fill.Whole);
  const auto showNext = [shown, show = std::move(show), whole = fill.Whole, each = fill.TickEach](float value) {
    shown->Value = value;
    // From 0 to a whole of 100, the first tick comes at 7.5 or just above; a long frame gives one
    // tick, not several.
    if (value / whole - shown->LastTick >= each) {
      shown->LastTick = value / whole;
      AudioService::Instance().Play(AudioTag::Mission_Center_Machine_Progress_Bar_Fill);
    }
    show(value);
  };
  return Tween::To(&owner, [shown] { return shown->Value; }, showNext, fill.To, fill.Seconds);
}
}  // namespace game
