#include "events/spacetrip/SpaceTripMultiplierBar.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "engine/text/TextRenderer.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/visuals/SortingExtensions.h"
#include "gameplay/dialogs/LevelWarning.h"
#include "gameplay/dialogs/WarningContentView.h"
#include "levels/dialogs/DialogSlots.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
COMPONENT(SpaceTripMultiplierBar);

void SpaceTripMultiplierBar::Initialize(int winStreak, bool animated) {
  constexpr float wait = 0.375f, way = 0.4f, hop = 0.9f;
  const int target = std::clamp(winStreak, 0, SpaceTripEventService::MaxStreakStep);
  const bool hasGrown = animated && winStreak > 0, isAtTop = winStreak > SpaceTripEventService::MaxStreakStep;
  const int from = hasGrown && !isAtTop ? target - 1 : target;
  SetMultiplier(from);
  _ship->SetLocalPosition(PlaceOver(from));
  if (!hasGrown) return;
  const float height = PlaceOver(target).y;
  const auto up = Tween::MoveLocalTo(*_ship, Axis::Y, height + hop / 2, way / 2).SetEase(Ease::OutSine);
  const auto down = Tween::MoveLocalTo(*_ship, Axis::Y, height, way / 2).SetEase(Ease::InSine);
  const auto showMultiplier = [this, target] {
    SetMultiplier(target);
    SceneObject& number = *_activeMultipliers[size_t(target)];
    number.SetLocalScale(0.6f);
    Tween::ScaleTo(number, 1, 0.3f).SetEase(Ease::OutBack);
  };
  _sequence = Sequence::Create(this)
                  .Interval(wait)
                  .Append(Sequence::Create(this).Append(up).Append(down))
                  .Join(Tween::MoveLocalTo(*_ship, Axis::X, PlaceOver(target).x, way).SetEase(Ease::InOutSine))
                  .Call({this, showMultiplier});
}
void SpaceTripMultiplierBar::SetMultiplier(int index) {
  for (size_t i = 0; i < _activeMultipliers.size(); ++i) {
    const int multiplier = SpaceTripEventService::GetProgressMultiplier(int(i));
    for (const auto& number : {_activeMultipliers[i], _passiveMultipliers[i]})
      number->GetInTree<TextRenderer>()->SetText(LocalizationUtils::GetLocalizedAmountText(multiplier));
    _activeMultipliers[i]->SetActive(int(i) == index);
    _passiveMultipliers[i]->SetActive(int(i) != index);
  }
}
Vec3 SpaceTripMultiplierBar::PlaceOver(int index) const {
  return {_activeMultipliers.at(size_t(index))->LocalPosition().x, 0.78f, 0};
}

void SpaceTripMultiplierBar::ShowTooltip(ActionButton& button, SceneObject& parent) {
  auto& bar = Instantiate<SpaceTripMultiplierBar>("Dialogs/SpaceTrip/SpaceTripMultiplierBar", &parent);
  bar.Initialize(SpaceTripEventService::Instance().CurrentWinStreak());
  constexpr int aboveBalloon = 40;
  SortingExtensions::AddSortingOffset(bar.Object(), aboveBalloon);
  auto& tooltip = TooltipUtils::InitializeDynamicTooltip(
      {.SourceInteractable = &button,
       .Parent = &parent,
       .TargetPoint = button.Object().Position(),
       .DefaultDirection = Direction::Up,
       .ArrowPointOffset = {0, 0.7f},
       .Background = TooltipBackgroundType::Yellow},
      {&TooltipUtils::CreateTextTooltipContentAddOn(FastLocalize::Get("space_trip_game_tutorial_3"), 4.6f, {7, 1.2f}),
       bar.Object().Get<RectFrame>()},
      {0.3f, 0.3f});
  tooltip.SetSorting(SortingLayer::Dialog, 600);
  tooltip.Show(true);
}

namespace {
SpaceTripEventService& Trip() {
  return SpaceTripEventService::Instance();
}
// Shows the bar in the dialog of a won level.
class SpaceTripWinStreak final : public Component {
 public:
  void Created() override { _bar->Initialize(Trip().CurrentWinStreak(), true); }

 private:
  Ref<SpaceTripMultiplierBar> _bar;
  FIELDS(Component, _bar)
};
COMPONENT(SpaceTripWinStreak);
const Listed<WinStreakBar> WonLevel{{WinStreakBar::Place::SpaceTrip, []() -> const char* {
  return Trip().IsPlaying() ? "Dialogs/SpaceTrip/SpaceTripWinStreak" : nullptr;
}}};

// Warns a player who leaves a level: his next win will bring only one ball again.
class WarningContentSpaceTripView final : public WarningContentView {
 public:
  void Initialize() override { _spaceTripProgressBar->Initialize(Trip().CachedWinStreak()); }

 private:
  Ref<SpaceTripMultiplierBar> _spaceTripProgressBar;
  FIELDS(WarningContentView, _spaceTripProgressBar)
};
COMPONENT(WarningContentSpaceTripView);
const Listed<LevelWarning> LeftLevel{
    {LevelWarning::Place::SpaceTrip, "SpaceTrip", [] { return Trip().IsPlaying() && Trip().CachedWinStreak() != 0; }}};
}  // namespace
}  // namespace game
