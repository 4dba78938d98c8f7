/*
 * Draws the boost bar, and plays the beginning and end of a boost mode. Prepare reads the current
 * mode and sets _target, so it has to run before ShowFill, FillTo or Activate. ShowFill keeps the
 * drawn points in _shown, and FillTo animates on from there. CountDown runs the timer and the
 * turning glow; when the time is up, OnModeEnded empties the bar and prepares it for the next
 * mode.
 */
#include "events/itemhunt/ItemHuntBoostBar.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TimeUtils.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
COMPONENT(ItemHuntBoostBar);

static ItemHuntEventService& Hunt() {
  return ItemHuntEventService::Instance();
}

// False if the event has no such bar.
bool ItemHuntBoostBar::Prepare() {
  Object().SetActive(Hunt().BoostModes());
  const auto mode = Hunt().CurrentBoostMode();
  // A target of 0 means that no mode is to come. ShowFill then hides the filling and writes a
  // dash.
  _target = mode ? mode->TargetScore : 0;
  _multiplierText->SetText(mode ? LocalizationUtils::GetLocalizedAmountText(mode->Multiplier) : "-");
  _timeText->SetText(mode && mode->Duration > 0 ? TimeUtils::ToMinutes(mode->Duration) : "-");
  _glow->SetActive(false);
  _turning.Kill();
  return Hunt().BoostModes();
}
void ItemHuntBoostBar::Initialize(bool isActivation) {
  if (!Prepare()) return;
  _button->AssignAction({this, [this] { Explain(); }});
  const auto seen = Hunt().BoostPlace(true), now = Hunt().BoostPlace();
  // A mode that already runs is shown full with its timer. With isActivation the bar stays at what
  // was seen, so that Activate can play the filling.
  if (Hunt().IsBoostModeActive() && !isActivation) {
    ShowFill(float(_target));
    return CountDown();
  }
  // What the player has last seen may be the bar of an earlier mode. Then this one begins empty.
  const int from = seen.Index == now.Index ? std::min(seen.Progress, now.Progress) : 0;
  // Seen at 30 and now at 50 in the same bar, it starts at 30 and fills to 50 in half a second. If
  // 30 was seen in another bar, it starts at 0.
  ShowFill(float(from));
  if (!isActivation && from != now.Progress) FillTo(float(now.Progress), 0.5f, {});
}
void ItemHuntBoostBar::ShowResult() {
  if (!Prepare()) return;
  ShowFill(float(Hunt().BoostPlace().Progress));
  _timeText->SetText(FastLocalize::Get("finished"));
}
void ItemHuntBoostBar::Destroyed() {
  _filling.Kill();
  _turning.Kill();
}

void ItemHuntBoostBar::ShowFill(float points) {
  constexpr float least = 0.36f, height = 2.97f;
  _shown = points;
  // Hidden at 0 points, since even an empty filling would have the least height.
  _fill->Object().SetActive(_target > 0 && points > 0);
  _countText->SetText(_target > 0 ? fmt::format("{}/{}", int(points), _target) : "-");
  if (_target == 0) return;
  // Half the target gives 0.36 + 2.61 * 0.5 = 1.665. The clamp keeps more points than the target
  // inside the bar, and the return above prevents a division by zero.
  const float top = least + (height - least) * std::clamp(points / float(_target), 0.f, 1.f);
  _fill->SetSize({_fill->Size().x, top});
  // The position is that of the middle, so half the height is added to keep the lower edge at
  // _bottom.
  _fill->Object().SetLocalPosition({0, _bottom + top / 2, 0});
}
void ItemHuntBoostBar::FillTo(float points, float seconds, Callback<> onFull) {
  // An earlier filling would go on writing _shown against the new one.
  _filling.Kill();
  _filling = Sequence::Create(this).Append(
      Tween::To(this, [this] { return _shown; }, [this](float shown) { ShowFill(shown); }, points, seconds));
  _filling.Call(std::move(onFull));
}

void ItemHuntBoostBar::Activate() {
  const auto begin = [this] {
    AudioService::Instance().Play(AudioTag::ItemHuntActivation);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Heavy);
    CountDown();
    // Remembered before the scale is set to 0, as it is the size to which the glow grows back.
    const Vec3 size = _glow->LocalScale();
    _glow->SetLocalScale(0);
    Tween::ScaleTo(*_glow, size, 0.45f).SetEase(Ease::OutBack);
    Sequence::Create(this)
        .Append(Tween::ScaleTo(*_head, 1.35f, 0.12f).SetEase(Ease::OutQuad))
        .Append(Tween::ScaleTo(*_head, 1, 0.35f).SetEase(Ease::OutBack));
  };
  FillTo(float(_target), 0.8f, {this, begin});
}
void ItemHuntBoostBar::CountDown() {
  _glow->SetActive(true);
  _turning.Kill();
  _turning = Tween::TurnBy(*_glow, {0, 0, -360}, 12).SetEase(Ease::Linear).SetLoops(-1);
  _timer->Initialize([] { return Hunt().BoostModeRemainingTime(); }, {this, [this] { OnModeEnded(); }}, {},
                     &TimeUtils::ToMinutes);
}
// The bar empties, and can be filled for the next mode.
void ItemHuntBoostBar::OnModeEnded() {
  _timer->Dispose();
  AudioService::Instance().Play(AudioTag::ItemHuntDeactivation);
  // The bar empties against the old target. Prepare switches to the next mode only afterwards, and
  // ShowFill then writes the new target, such as 0/50.
  FillTo(0, 1, {this, [this] {
    Prepare();
    ShowFill(0);
  }});
}
void ItemHuntBoostBar::Explain() {
  auto& tooltip = TooltipUtils::InitializeAutoSizableTextTooltip(
      {.SourceInteractable = _button.Get(),
       .Parent = &Object(),
       .TargetPoint = Object().Position(),
       .ArrowPointOffset = {0, 1.6f},
       .Background = TooltipBackgroundType::Yellow},
      FastLocalize::Get(Hunt().IsBoostModeActive() ? "item_hunt_boost_active_tooltip" : "item_hunt_boost_tutorial"),
      {.Size = {6.8f, 3.8f}});
  tooltip.SetSorting(SortingLayer::Dialog, 900);
  tooltip.Show(true);
}
}  // namespace game
