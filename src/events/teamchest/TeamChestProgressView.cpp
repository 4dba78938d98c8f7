#include "events/teamchest/TeamChestProgressView.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/teamchest/TeamChestEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/rewards/AnimatedStickerDisplay.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "system/CameraService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(TeamChestRewardView);
COMPONENT(TeamChestProgressView);

static TeamChestEventService& Event() {
  return TeamChestEventService::Instance();
}
// A catalogue may take the event away, or some of its chests, while they are shown.
static bool IsGone(int chest) {
  return chest >= Event().ChestCount();
}

void TeamChestRewardView::Initialize(int chest, Callback<int> onClaim) {
  _index = chest;
  _look.reset();
  _targetText->SetText(std::to_string(Event().Segment()->Targets()[size_t(chest)]));
  _claimButton->SetText(FastLocalize::Get("claim"));
  _claimButton->AssignAction({this, [chest, onClaim] { onClaim(chest); }});
  _refusedButton->AssignAction({this, [chest, onClaim] { onClaim(chest); }});
  _infoButton->AssignAction({this, [this] { ShowRewards(false); }});
}
void TeamChestRewardView::Destroyed() {
  _opening.Kill();
  _trembling.Kill();
}
void TeamChestRewardView::Show(Look look, bool isLoaded) {
  const auto before = std::exchange(_look, look);
  _target->SetActive(look == Look::Target);
  _claimButton->Object().SetActive(look == Look::Claimable);
  _claimButton->ShowLoading(!isLoaded);
  _refusedButton->Object().SetActive(look == Look::Refused);
  _claimed->SetActive(look == Look::Claimed);
  if (look != Look::Target) SetTrembling(false);
  if (look == Look::Claimed && before == Look::Claimable) return Open();
  _closed->SetActive(look != Look::Claimed);
  _open->SetActive(look == Look::Claimed);
}
void TeamChestRewardView::Open() {
  const auto open = [this] {
    _closed->SetActive(false);
    _open->SetActive(true);
    if (IsGone(_index)) return;
    const auto* look = _targetText.Get();
    FloatRewards(*_chest, Event().Segment()->ChestRewards(_index), look->Order() + 250);
  };
  _opening.Kill();
  _chest->SetLocalScale(1);
  _opening = Sequence::Create(this)
                 .Append(Tween::ScaleTo(*_chest, Vec3(1.15f, 0.8f, 1), 0.12f).SetEase(Ease::OutSine))
                 .Append(Tween::ScaleTo(*_chest, Vec3(0.9f, 1.2f, 1), 0.12f).SetEase(Ease::OutSine))
                 .Call({this, open})
                 .Append(Tween::ScaleTo(*_chest, 1, 0.25f).SetEase(Ease::OutBack));
}
void TeamChestRewardView::SetTrembling(bool trembles) {
  if (trembles == _trembling.IsActive()) return;
  _trembling.Kill();
  _chest->SetLocalRotation(FromEuler(Vec3(0)));
  if (!trembles) return;
  const auto turn = [this](float degrees) {
    return Tween::TurnLocalTo(*_chest, FromEuler({0, 0, degrees}), 0.07f).SetEase(Ease::InOutSine);
  };
  _trembling = Sequence::Create(this)
                   .Interval(1.2f)
                   .Append(turn(6))
                   .Append(turn(-6))
                   .Append(turn(5))
                   .Append(turn(-4))
                   .Append(turn(0))
                   .SetLoops(-1);
}
void TeamChestRewardView::ShowRewards(bool isByItself) {
  if (IsGone(_index)) return;
  auto& tooltip = RewardTooltip::InitializeRewardTooltip(
      {.SourceInteractable = _infoButton.Get(),
       .Parent = &Object(),
       .TargetPoint = _chest->Position(),
       // Below it is some room; above it stands how far the team is.
       .Reposition = GenericTooltipRepositionUtils::CalculateTooltipReposition(Direction::Down),
       .ArrowPointOffset = {0, 0.5f}},
      Event().Segment()->ChestRewards(_index));
  tooltip.SetSorting(_targetText->Layer(), 1050);
  if (isByItself) tooltip.SetAppearDuration(GenericTooltipDisplay::AutomaticOpeningTooltipAppearDuration);
  tooltip.Show(true);
}

void TeamChestProgressView::Initialize(Callback<int> onClaim) {
  _onClaim = std::move(onClaim);
  _count = std::min(Event().ChestCount(), int(_chests.size()));
  for (int i = 0; i < int(_chests.size()); ++i) {
    SceneObject& chest = _chests[size_t(i)]->Object();
    chest.SetActive(i < _count);
    if (i >= _count) continue;
    const auto& segment = *Event().Segment();
    constexpr float atEnd = 0.97f;  // the last one stands on the bar's round end
    const float x = atEnd * _length * float(segment.Targets()[size_t(i)]) / float(segment.Goal());
    chest.SetLocalPosition({x, chest.LocalPosition().y, 0});
    _chests[size_t(i)]->Initialize(i, {this, [this](int index) { Claim(index); }});
  }
}
void TeamChestProgressView::Refresh(bool isLoaded) {
  if (_count == 0 || IsGone(_count - 1)) return;
  const float goal = float(Event().Segment()->Goal()), progress = std::min(float(Event().TeamProgress()), goal);
  _fill->SetSize({std::max(_length * progress / goal, 0.01f), _fill->Size().y});
  _fill->Object().SetActive(progress > 0);
  bool isNext = true;
  for (int i = 0; i < _count; ++i) {
    using enum TeamChestRewardView::Look;
    auto& chest = *_chests[size_t(i)];
    const bool isReached = Event().IsReached(i);
    chest.Show(!isReached                 ? Target
               : Event().IsClaimed(i)     ? Claimed
               : !Event().IsContributor() ? Refused
                                          : Claimable,
               isLoaded);
    constexpr float near = 0.8f;
    if (!isReached && std::exchange(isNext, false))
      chest.SetTrembling(progress >= near * float(Event().Segment()->Targets()[size_t(i)]));
  }
}
// A player who has brought nothing to this team is told why he gets nothing.
void TeamChestProgressView::Claim(int chest) {
  if (Event().IsContributor()) return _onClaim(chest);
  const bool isTooLate = Event().IsGoalReached() || Event().IsRestrained() || Event().PlayerProgress() != 0;
  const char* term = isTooLate ? "team_goal_try_again_next_week" : "team_goal_participation_required";
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(
      FastLocalize::Get(term), {CameraService::Instance().CameraX(), _chests[size_t(chest)]->Object().Position().y, 0});
}
}  // namespace game
