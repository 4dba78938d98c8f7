#include "events/missioncenter/MissionEntryView.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/missioncenter/MissionTypes.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
COMPONENT(MissionEntryView);
using enum MissionEntryState;

void MissionEntryView::Initialize(const MissionEntry& mission, int stage, bool isLocked, bool isClaimed,
                                  Callback<> onClaimed) {
  _mission = mission;
  _stage = stage;
  _onClaimed = std::move(onClaimed);
  const int goal = mission.Goals[size_t(stage)];
  const bool isCompleted = mission.IsCompletedForStage(stage);
  _state = isLocked      ? isCompleted ? LockedAndCompleted : Locked
           : isClaimed   ? Claimed
           : isCompleted ? Claimable
                         : Default;
  _button->AssignAction({this, [this] { OnClicked(); }});
  _text->SetText(MissionTypes::Description(mission.Type, goal));
  MissionTypes::ShowIcon(*_icon, mission.Type);
  _gearPicture->SetSprite(_gears.at(size_t(stage)));
  _progressText->SetText(fmt::format("{}/{}", std::min(mission.Progress, goal), goal));
  constexpr float shortest = 0.42f, width = 2.68f;
  const float share = std::clamp(float(mission.Progress) / float(goal), 0.f, 1.f);
  _fill->Object().SetActive(share > 0);
  _fill->SetSize({std::max(shortest, width * share), _fill->Size().y});
  ShowState();
}
void MissionEntryView::Destroyed() {
  for (const Tween& each : {_appear, _unlock, _pulse}) each.Kill();
}

void MissionEntryView::ShowState() {
  const bool isLocked = _state <= LockedAndCompleted;
  _claimable->SetActive(_state == Claimable || _state == LockedAndCompleted);
  _claimed->SetActive(_state == Claimed);
  _default->SetActive(_state == Default || _state == Locked);
  _bar->SetActive(_state != Claimable);
  _call->SetActive(_state == Claimable);
  _gear->SetActive(!isLocked && _state != Claimed);
  _gear->SetLocalScale(1);
  _lock->Object().SetActive(isLocked);
  _pulse.Kill();
  if (_state == Claimable)
    _pulse = Tween::ScaleTo(*_gear, 1.14f, 0.45f).SetEase(Ease::InOutSine).SetLoops(-1, Loop::ThereAndBack);
}

void MissionEntryView::OnClicked() {
  const int goal = _mission.Goals[size_t(_stage)];
  switch (_state) {
    case Locked:
    case LockedAndCompleted:
      AudioService::Instance().Play(AudioTag::Pack_Journey_Lock_Click);
      _lock->Play("Touch");
      return ShowTooltip(FastLocalize::Get("mission_locked_tooltip"), _lock->Object());
    case Default:
      return ShowTooltip(MissionTypes::TooltipDescription(_mission.Type, goal), _icon->Object());
    case Claimable:
      AudioService::Instance().Play(AudioTag::Mission_Center_Machine_Gear_Collect);
      return Claim();
    case Claimed:
      Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("already_claimed_mission"));
  }
}
bool MissionEntryView::TryClaim() {
  if (_state != Claimable) return false;
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
  Claim();
  return true;
}
void MissionEntryView::Claim() {
  _state = Claimed;
  AudioService::Instance().Play(AudioTag::Mission_Center_Machine_Mission_Claim);
  ShowState();
  _glitter->Play();
  _onClaimed();
}

void MissionEntryView::Appear(float delay) {
  constexpr float seconds = 0.3f;
  _appear.Kill();
  Object().SetLocalScale(0);
  _appear = Sequence::Create(this).Interval(delay).Append(Tween::ScaleTo(Object(), 1, seconds).SetEase(Ease::OutBack));
}
void MissionEntryView::Unlock() {
  constexpr float seconds = 0.27f;
  _state = _mission.IsCompletedForStage(_stage) ? Claimable : Default;
  AudioService::Instance().Play(AudioTag::Mission_Center_Machine_Unlock);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  const auto showUnlocked = [this] {
    _lock->Object().SetLocalScale(1);
    ShowState();
  };
  _unlock = Sequence::Create(this)
                .Append(Tween::ScaleTo(_lock->Object(), 0, seconds).SetEase(Ease::InBack))
                .Call({this, showUnlocked});
}

void MissionEntryView::ShowTooltip(const std::string& text, const SceneObject& target) {
  constexpr int order = 750;
  auto& tooltip = TooltipUtils::InitializeAutoSizableTextTooltip(
      {.SourceInteractable = _button.Get(),
       .Parent = &Object(),
       .TargetPoint = target.Position(),
       .DefaultDirection = Direction::Up,
       .ArrowPointOffset = {0, 0.6f},
       .Background = TooltipBackgroundType::Yellow},
      text, {.Size = {8.58f, 1.9f}, .Padding = {0.45f, 0.26f}, .MaxFontSize = 5.2f});
  tooltip.SetSorting(SortingLayer::Dialog, order);
  tooltip.Show(true);
}
}  // namespace game
