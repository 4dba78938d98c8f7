/*
 * Draws the row of multipliers and the helmet that stands on the one for the current win streak.
 * Show places everything at once and, if the streak has just grown, lets the helmet jump over from
 * the place before. Two small views reuse the bar: one after a won level, one as a warning before
 * the player leaves a level.
 */
#include "events/helmetrush/HelmetRushMultiplierBar.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "foundation/texts/LocalizationUtils.h"
#include "gameplay/dialogs/LevelWarning.h"
#include "gameplay/dialogs/WarningContentView.h"
#include "levels/dialogs/DialogSlots.h"

namespace game {
COMPONENT(HelmetRushMultiplierBar);

void HelmetRushMultiplierBar::Show(int winStreak, bool showHelmet, bool isAnimated) {
  // Streaks beyond the last place stay on it. There must be at least one place, or the clamp has
  // no valid range.
  const int last = int(_places.size()) - 1, slot = std::clamp(winStreak, 0, last);
  // With five places, an animated streak of 2 starts on place 1 and jumps to 2. A streak of 7 is
  // clamped to place 4 and hops on the spot, as there is no further place to come from.
  const bool hasMoved = isAnimated && winStreak > 0 && winStreak <= last;
  const auto place = [this](int i) {
    return Vec3(Object().ToLocal(_places[size_t(i)].Active->Position()).x, _helmet->LocalPosition().y, 0);
  };
  const int from = hasMoved ? slot - 1 : slot;
  SetMultiplier(from);
  _helmet->SetActive(showHelmet);
  _helmet->SetLocalPosition(place(from));
  // Ends a jump left over from an earlier call, even if this one returns on the next line without
  // a new one.
  _moving.Kill();
  if (!isAnimated || winStreak < 1) return;

  constexpr float height = 0.5f;
  const auto jump = [this](float up) { return Tween::MoveLocalTo(*_helmet, Axis::Y, up, 0.14f).SetRelative(); };
  const auto land = [this, slot] { SetMultiplier(slot); };
  // The way up and the way down take 0.14 s each. The sideways move is inserted at the same start,
  // 0.375 s, and lasts 0.28 s, so both end together and form an arc. Only then does the highlight
  // change.
  _moving = Sequence::Create(this)
                .Interval(0.375f)
                .Append(jump(height).SetEase(Ease::OutQuad))
                .Append(jump(-height).SetEase(Ease::InQuad))
                .Insert(0.375f, Tween::MoveLocalTo(*_helmet, Axis::X, place(slot).x, 0.28f).SetEase(Ease::InOutSine))
                .Call({this, land})
                .Append(Tween::ScaleTo(*_places[size_t(slot)].Active, 1.25f, 0.12f).SetLoops(2, Loop::ThereAndBack));
}
void HelmetRushMultiplierBar::SetMultiplier(int slot) {
  for (int i = 0; i < int(_places.size()); ++i) {
    const Place& place = _places[size_t(i)];
    const int multiplier = HelmetRushEventService::GetProgressMultiplier(i);
    for (const auto& number : {place.Active, place.Passive})
      number->GetInTree<TextRenderer>()->SetText(LocalizationUtils::GetLocalizedAmountText(multiplier));
    place.Active->SetActive(i == slot);
    place.Passive->SetActive(i != slot);
  }
}

namespace {
// The bar in the dialog of a won level.
class HelmetRushWinStreakView final : public Component {
 public:
  void Created() override { _bar->Show(HelmetRushEventService::Instance().CurrentWinStreak(), true, true); }

 private:
  Ref<HelmetRushMultiplierBar> _bar;
  FIELDS(Component, _bar)
};
COMPONENT(HelmetRushWinStreakView);
const Listed<WinStreakBar> Streak{{WinStreakBar::Place::HelmetRush, []() -> const char* {
  return HelmetRushEventService::Instance().IsPlaying() ? "Dialogs/HelmetRush/HelmetRushWinStreak" : nullptr;
}}};

// Warns a player who leaves the level that he begins again at x1.
class WarningContentHelmetRushView final : public WarningContentView {
 public:
  // Shows the streak from the start of the level, which is the one at stake, and without a jump.
  void Initialize() override { _bar->Show(HelmetRushEventService::Instance().WinStreakAtLevelStart(), true, false); }

 private:
  Ref<HelmetRushMultiplierBar> _bar;
  FIELDS(WarningContentView, _bar)
};
COMPONENT(WarningContentHelmetRushView);
const Listed<LevelWarning> Warning{{LevelWarning::Place::HelmetRush, "HelmetRush",
                                    [] { return HelmetRushEventService::Instance().IsMultiplierAtRisk(); }}};
}  // namespace
}  // namespace game
