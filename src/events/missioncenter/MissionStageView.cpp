#include "events/missioncenter/MissionStageView.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "events/rewards/RewardBurst.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/RecolorController.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "system/AudioService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(MissionStageView);

void MissionStageView::Initialize(int stage, std::vector<RewardData> rewards, Callback<> onClick) {
  _stage = stage;
  _rewards = std::move(rewards);
  _stageButton->AssignAction(std::move(onClick));
  _chestButton->AssignAction({this, [this] { OnChestClicked(); }});
}
ActionButton& MissionStageView::StageButton() const {
  return *_stageButton;
}
void MissionStageView::SetState(const State& state) {
  enum Look { Selected, Other, ToBeClaimed };
  _state = state;
  _stageColours->ApplyColor(state.IsClaimable ? ToBeClaimed : state.IsSelected ? Selected : Other);
  _text->SetText(state.IsClaimable ? FastLocalize::Get("claim") : FastLocalize::Get("stage_number", _stage + 1));
  _closed->SetActive(!state.IsClaimed);
  _open->SetActive(state.IsClaimed);
  _tick->SetActive(state.IsClaimed);
  if (state.IsClaimable == _beckoning.IsActive()) return;
  _beckoning.Complete();
  if (state.IsClaimable) Beckon();
}
// The chest hops until somebody opens it.
void MissionStageView::Beckon() {
  constexpr float height = 0.3f, up = 0.16f, down = 0.3f, rest = 0.8f;
  const float ground = _chest->LocalPosition().y;
  _beckoning = Sequence::Create(this)
                   .Interval(rest)
                   .Append(Tween::MoveLocalTo(*_chest, Axis::Y, ground + height, up).SetEase(Ease::OutQuad))
                   .Append(Tween::MoveLocalTo(*_chest, Axis::Y, ground, down).SetEase(Ease::OutBounce))
                   .SetLoops(-1);
}

void MissionStageView::PlayClaim() {
  AudioService::Instance().Play(AudioTag::Mission_Center_Machine_Chest_Open);
  SetState({.IsSelected = _state.IsSelected, .IsClaimed = true});
  PlayDrop();
  Start(RewardBurst::Play(_rewards, _chest, _burst));
}
void MissionStageView::PlayDrop() {
  _jump.Complete();
  _jump = Sequence::Create(this)
              .Append(Tween::ScaleTo(*_chest, {1.2f, 0.75f, 1}, 0.08f))
              .Append(Tween::ScaleTo(*_chest, {0.9f, 1.15f, 1}, 0.1f))
              .Append(Tween::ScaleTo(*_chest, 1, 0.2f).SetEase(Ease::OutBack));
}

void MissionStageView::OnChestClicked() {
  if (_state.IsClaimed)
    Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("already_claim_chest"));
  else
    ShowTooltip();
}
void MissionStageView::ShowTooltip() {
  constexpr int order = 700;
  auto& tooltip = RewardTooltip::InitializeRewardTooltip({.SourceInteractable = _chestButton.Get(),
                                                          .Parent = &Object(),
                                                          .TargetPoint = _chest->Position(),
                                                          .DefaultDirection = Direction::Up,
                                                          .ArrowPointOffset = {0, 0.6f}},
                                                         _rewards);
  tooltip.SetSorting(SortingLayer::Dialog, order);
  tooltip.SetAppearDuration(GenericTooltipDisplay::AutomaticOpeningTooltipAppearDuration);
  tooltip.Show(true);
}
}  // namespace game
