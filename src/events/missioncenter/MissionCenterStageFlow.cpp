#include <AudioTags.h>

#include "engine/drawing/SpriteRenderer.h"
#include "events/missioncenter/MissionCenterEventService.h"
#include "events/missioncenter/MissionCenterInfoDialog.h"
#include "events/missioncenter/MissionCenterTutorial.h"
#include "events/missioncenter/MissionEntryView.h"
#include "events/missioncenter/MissionMachine.h"
#include "events/missioncenter/MissionStageView.h"
#include "foundation/helpers/BezierUtils.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/SortingExtensions.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/titles/GenericModalDialogTitleController.h"

// What MissionCenterInfoDialog plays by itself. Its tasks end with the dialog.
namespace game {
// The sound of three rockets, one after the other.
static Sequence Firework(Life* owner, AudioTag rise, AudioTag explosion, float seconds) {
  const auto explode = [explosion] {
    AudioService::Instance().Play(explosion);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Soft);
  };
  return Sequence::Create(owner)
      .Call({owner, [rise] { AudioService::Instance().Play(rise); }})
      .Interval(seconds)
      .Call({owner, explode})
      .Interval(0.125f)
      .SetLoops(3);
}

// On the first visit the dialog explains itself, if the server wants that, and then shows what the last chest holds.
Routine MissionCenterInfoDialog::Explain(bool isFirstOpening) {
  auto& center = MissionCenterEventService::Instance();
  const bool isTutorial = center.ShouldShowDialogTutorial();
  if (!isTutorial && !isFirstOpening) co_return;
  if (isTutorial) {
    _isExplaining = true;
    center.SetDialogTutorialAsShown();
    MissionCenterTutorial tutorial(*this);
    _prize->SetLocalScale(0);  // the explanation needs its place
    co_await tutorial.Start();
    Tween::ScaleTo(*_prize, 1, 0.2f).SetEase(Ease::OutBack);
    _isExplaining = false;
  } else {
    co_await Seconds(0.6);
  }
  if (Object().IsActive() && !_isInputLocked) _stageViews.back()->ShowTooltip();
}

// The chest jumps to its place, and the next machine comes.
Routine MissionCenterInfoDialog::CompleteStage(int stage) {
  constexpr float jumpSeconds = 0.55f, jumpHeight = 3, admireSeconds = 0.9f;
  LockInput(true);
  co_await Until([this] { return _machine->IsFull(); });
  co_await Seconds(0.35);
  co_await Seconds(_machine->MakeChest());
  MissionStageView& view = *_stageViews[size_t(stage)];
  SceneObject& chest = _machine->Chest();
  const Vec3 from = chest.Position(), to = view.Chest().Position();
  const Vec3 above = (from + to) / 2.f + Vec3(0, jumpHeight, 0);
  Tween::Follow(chest, BezierUtils::CalculateCubicBezierPath(from, above, above, to, 25), jumpSeconds)
      .SetEase(Ease::InOutSine);
  AudioService::Instance().Play(AudioTag::Chest_Jump);
  co_await Seconds(jumpSeconds);
  chest.SetActive(false);
  HopForeman();
  _stages = MissionCenterEventService::Instance().Stages();
  UpdateStages();
  view.PlayDrop();
  LockInput(true);  // all but the new chest
  if (stage < MaxMissionStage) {
    co_await Seconds(admireSeconds);
    const Ref<MissionMachine> old = _machine;
    const float leaveSeconds = old->Leave();
    _hop.Complete();
    const float ground = _foreman->LocalPosition().y;
    _hop = Tween::MoveLocalTo(*_foreman, Axis::Y, ground + MissionMachine::Height, leaveSeconds).SetEase(Ease::InQuad);
    co_await Seconds(leaveSeconds);
    old->Object().Destroy();
    _machine = &BringMachine(stage + 1, 0);
    const float enterSeconds = _machine->Enter(), landing = enterSeconds * MissionMachine::Landing;
    _hop = Tween::MoveLocalTo(*_foreman, Axis::Y, ground, landing).SetEase(Ease::InQuad);
    co_await Seconds(landing);
    HopForeman();
    _shake = Tween::Shake(RelativeContainer(), {.Strength = {0, 0.15f, 0}, .Vibrato = 30, .Randomness = 10}, 0.2f);
    co_await Seconds(enterSeconds - landing);
    _selectedStage = stage + 1;
    UpdateStages();
    ShowMissions(true);
    co_await Seconds(0.8);
    co_await UnlockMissions();
  }
  LockInput(false);
  if (!AreMissionsOver()) co_return;
  co_await Seconds(1);
  ShowFinished();
}
Routine MissionCenterInfoDialog::UnlockMissions() {
  for (size_t i = 0; i < _stages.Missions.size(); ++i) {
    _missionViews[i]->Unlock();
    co_await Seconds(0.12);
  }
}

// Shows how everything is claimed, which has already happened. `before` is what the player has seen.
Routine MissionCenterInfoDialog::PlayForceClaim(MissionCenterStages before) {
  LockInput(true);
  co_await Seconds(1 / 3.f);
  const auto open = [this](int chest) {
    _stages.ClaimedChests |= 1 << chest;
    OpenChest(chest);
  };
  for (const int chest : before.ClaimableChests()) {
    open(chest);
    co_await Seconds(0.25);
  }
  co_await Seconds(1 / 3.f);
  const int last = std::min(before.CapableStage(), MaxMissionStage);
  for (int stage = std::max(before.CurrentStage(), 0); stage <= last; ++stage) {
    for (size_t i = 0; i < _stages.Missions.size(); ++i)
      if (_missionViews[i]->TryClaim()) co_await Seconds(0.14);
    for (MissionEntry& mission : _stages.Missions)
      if (mission.IsCompletedForStage(stage)) mission.LastClaimedStage = std::max(mission.LastClaimedStage, stage);
    if (!_stages.IsChestClaimable(stage)) break;
    co_await Seconds(0.1);
    open(stage);
    co_await Seconds(0.5);
    if (stage == last) break;
    _selectedStage = stage + 1;
    UpdateStages();
    ShowMissions(true);
    co_await Seconds(1 / 6.f);
    co_await UnlockMissions();
    co_await Seconds(0.42);
  }
  _stages = MissionCenterEventService::Instance().Stages();
  LockInput(false);
  if (AreMissionsOver()) ShowFinished();
}

bool MissionCenterInfoDialog::AreMissionsOver() const {
  const bool isTimeOver = MissionCenterEventService::Instance().RemainingTime() <= 0;
  return _stages.IsAllMissionsClaimed() || (isTimeOver && !_stages.CanCompleteCurrentStage());
}
// Replaces the missions with what is left to do.
void MissionCenterInfoDialog::ShowFinished() {
  if (_completedArea->IsActive()) return;
  _completedArea->SetActive(true);
  _missionArea->SetActive(false);
  _finishButton->Object().SetActive(true);
  constexpr int aboveBackdrop = 200;
  ShowPrize();
  SortingExtensions::AddSortingOffset(*_stageArea, aboveBackdrop);
  UpdateFinishButton();
  const bool isCompleted = _stages.IsAllMissionsClaimed();
  _completedTitle->SetTitleText(FastLocalize::Get(isCompleted ? "mission_center_completed" : "mission_center_over"));
  _completedTitle->Object().SetLocalScale(0);
  _completedBackdrop->SetAlpha(0);
  constexpr float alpha = 0.6f;
  _finish = Sequence::Create(this)
                .Append(Tween::ScaleTo(_completedTitle->Object(), 1, 0.45f).SetEase(Ease::OutBack))
                .Join(Tween::FadeTo(*_completedBackdrop, alpha, 0.3f));
  if (!isCompleted) return;
  _fireworks = {Firework(this, AudioTag::FireWork_Rise_0, AudioTag::FireWork_Explode_0, 0.4f),
                Firework(this, AudioTag::FireWork_Rise_1, AudioTag::FireWork_Explode_1, 0.5f)};
}
void MissionCenterInfoDialog::UpdateFinishButton() {
  _finishText->SetText(FastLocalize::Get(_stages.ClaimableChests().empty() ? "continue" : "claim"));
}
}  // namespace game
