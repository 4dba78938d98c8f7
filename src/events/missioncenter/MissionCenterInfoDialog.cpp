#include "events/missioncenter/MissionCenterInfoDialog.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "events/missioncenter/MissionCenterEventService.h"
#include "events/missioncenter/MissionEntryView.h"
#include "events/missioncenter/MissionMachine.h"
#include "events/missioncenter/MissionStageView.h"
#include "events/rewards/RewardBurst.h"
#include "foundation/helpers/BezierUtils.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/RecolorController.h"
#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/rewards/MultipleRewardView.h"
#include "player/DelayedRewardService.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/titles/GenericModalDialogTitleController.h"

namespace game {
COMPONENT(MissionCenterInfoDialog);

static MissionCenterEventService& Center() {
  return MissionCenterEventService::Instance();
}

void MissionCenterInfoDialog::Initialize(bool isFirstOpening, bool isForceClaim) {
  _isForceClaim = isForceClaim;
  _stages = Center().Stages();
  _selectedStage = std::clamp(_stages.CurrentStage(), 0, MaxMissionStage);
  _screenChanged = CameraService::Instance().KeepPlaced({this, [this] { PlaceParts(); }});
  _closeButton->AssignAction({this, [this] { Close(); }});
  _finishButton->AssignAction({this, [this] {
    const auto chests = _stages.ClaimableChests();
    for (const int chest : chests) OnStageClicked(chest);
    if (chests.empty()) Close();
  }});
  _timer->Initialize([] { return Center().RemainingTime(); }, {this, [this] {
    if (!_isInputLocked && AreMissionsOver()) ShowFinished();
  }});
  _synced = Center().OnSynced.Subscribe({this, [this] { Close(false); }});
  for (size_t i = 0; i < _stageViews.size(); ++i) {
    const int stage = int(i);
    _stageViews[i]->Initialize(stage, Center().ChestRewards(stage), {this, [this, stage] { OnStageClicked(stage); }});
  }
  const bool isAllClaimed = _stages.IsAllMissionsClaimed();
  // If the dialog claims everything by itself, the machine is that of the last stage from the beginning.
  const int machineStage = isForceClaim ? std::min(_stages.CapableStage(), MaxMissionStage) : _selectedStage;
  _machine = &BringMachine(machineStage, isAllClaimed   ? int(_stages.Missions.size())
                                         : isForceClaim ? _stages.CompletedMissionCount(machineStage)
                                                        : _stages.ClaimedMissionCount());
  UpdateStages();
  ShowMissions(false);
  if (!isForceClaim && AreMissionsOver()) ShowFinished();
  if (!isForceClaim)
    _explanation = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, Explain(isFirstOpening));
}
void MissionCenterInfoDialog::Show(bool, bool overlay) {
  DialogWithFpsMeter::Show(false, overlay);
}
void MissionCenterInfoDialog::OnShowAnimationCompleted() {
  DialogWithFpsMeter::OnShowAnimationCompleted();
  if (!std::exchange(_isForceClaim, false)) return;
  std::ranges::copy(Center().ClaimAll(), std::back_inserter(_claimed));
  _flow = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, PlayForceClaim(_stages));
}
bool MissionCenterInfoDialog::CloseByBackButton() {
  return !_isExplaining && DialogWithFpsMeter::CloseByBackButton();
}
void MissionCenterInfoDialog::Close(bool animate) {
  DialogWithFpsMeter::Close(animate);
  Center().OnCurrentEventChanged();  // the tile shows what was claimed
  if (!_claimed.empty())
    GenericRewardFlowController::Start("Dialogs/MissionCenter/MissionCenterRewardDialog",
                                       {.Rewards = std::exchange(_claimed, {}), .Claim = "MissionCenter"});
}
void MissionCenterInfoDialog::SetActiveState(bool state) {
  DialogWithFpsMeter::SetActiveState(state);
  if (state && _isInputLocked) LockInput(true);
}
void MissionCenterInfoDialog::Destroyed() {
  DialogWithFpsMeter::Destroyed();
  _flow.Destroy();
  _explanation.Destroy();
  _hop.Kill();
  _makingRoom.Kill();
  _finish.Kill();
  _shake.Kill();
  for (const Sequence& each : _fireworks) each.Kill();
  if (auto* delayed = DelayedRewardService::Find())  // nobody will see the rewards arrive
    for (const auto& [type, amount] : _claimed) delayed->TakeOver(type, amount).Release();
}

// The machine is in the middle of what is left between the upper and the lower edge.
void MissionCenterInfoDialog::PlaceParts() {
  constexpr float header = 2.6f, footer = 10.3f, machineHeight = 6;
  const auto& camera = CameraService::Instance();
  const float top = camera.GetTopPosition(true), bottom = camera.GetBottomPosition(true);
  _background->Object().SetLocalScale(std::max(camera.ScaleToCover(_background->Size()), 1.f));
  _top->SetLocalPosition({0, top, 0});
  _bottom->SetLocalPosition({0, bottom, 0});
  const float room = top - header - bottom - footer;
  _machineArea->SetLocalPosition({0, bottom + footer + room / 2, 0});
  _completedTitle->Object().SetLocalPosition(_machineArea->LocalPosition());
  _machineArea->SetLocalScale(std::clamp(room / machineHeight, 0.6f, 1.15f));
}

void MissionCenterInfoDialog::UpdateStages() {
  for (size_t i = 0; i < _stageViews.size(); ++i)
    _stageViews[i]->SetState({.IsSelected = int(i) == _selectedStage,
                              .IsClaimable = _stages.IsChestClaimable(int(i)),
                              .IsClaimed = _stages.IsChestClaimed(int(i))});
  ShowPrize();
  if (!_stages.AreAllChestsClaimed()) return;
  _timer->Dispose();
  _timeText->SetText(FastLocalize::Get("completed"));
}
// The prize hangs above its chest, as far as the screen has room for it.
void MissionCenterInfoDialog::ShowPrize() {
  constexpr float widest = 9, padding = 0.4f, height = 1.45f, aboveEdge = 0.1f;
  const bool isOutOfReach = _completedArea->IsActive() && !_stages.IsChestClaimable(_selectedStage);
  _prize->SetActive(!_stages.IsChestClaimed(_selectedStage) && !isOutOfReach);
  if (_prizeRewards) _prizeRewards->DestroyNow();
  auto& card = *_prizeCard->Get<SpriteRenderer>();
  auto& rewards = Instantiate<MultipleRewardView>("UI/Shared/MultipleRewardView", _prizeCard.Get());
  rewards.Fill({widest - padding, height}, Center().ChestRewards(_selectedStage), card.Order() + 1);
  _prizeRewards = &rewards.Object();
  _prizeRewards->SetLocalPosition({0, aboveEdge, 0});
  const float width = rewards.Object().Get<RectFrame>()->Size().x + padding, room = (widest - width) / 2;
  card.SetSize({width, card.Size().y});
  const float chest = _stageViews[size_t(_selectedStage)]->Object().LocalPosition().x;
  _prize->SetLocalPosition({chest, _prize->LocalPosition().y, 0});
  _prizeCard->SetLocalPosition({std::clamp(chest, -room, room) - chest, _prizeCard->LocalPosition().y, 0});
}

void MissionCenterInfoDialog::SelectStage(int stage) {
  _selectedStage = stage;
  UpdateStages();
  ShowMissions(false);
}
// `isLocked`: the missions will be unlocked before the player's eyes. `areNew`: they pop up.
void MissionCenterInfoDialog::ShowMissions(bool isLocked, bool areNew) {
  constexpr float between = 0.07f;
  for (size_t i = 0; i < _missionViews.size(); ++i) {
    MissionEntryView& view = *_missionViews[i];
    view.Object().SetActive(i < _stages.Missions.size());
    if (i >= _stages.Missions.size()) continue;
    const MissionEntry& mission = _stages.Missions[i];
    view.Initialize(mission, _selectedStage, isLocked || _selectedStage > _stages.CurrentStage(),
                    mission.IsClaimedForStage(_selectedStage), {this, [this, i] { OnMissionClaimed(i); }});
    if (areNew) view.Appear(between * float(i));
  }
}

void MissionCenterInfoDialog::OnStageClicked(int stage) {
  if (!_stages.IsChestClaimable(stage)) {
    if (stage != _selectedStage) SelectStage(stage);
    return;
  }
  const std::vector<RewardData> claimed = Center().ClaimChest(stage);
  _stages = Center().Stages();
  if (!claimed.empty()) OpenChest(stage);
  if (_stages.IsChestClaimable(stage)) Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("try_again_message"));
  std::ranges::copy(claimed, std::back_inserter(_claimed));
  UpdateFinishButton();
  if (_isInputLocked) return;
  UpdateStages();
  ShowMissions(false, false);  // some missions count the coins that were in the chest
}

// The rewards hang where the next prize is shown, which makes room for them.
void MissionCenterInfoDialog::OpenChest(int stage) {
  constexpr float seconds = 0.2f;
  _stageViews[size_t(stage)]->PlayClaim();
  _makingRoom.Kill();
  _makingRoom = Sequence::Create(this)
                    .Append(Tween::ScaleTo(*_prize, 0, seconds).SetEase(Ease::InBack))
                    .Interval(RewardBurst::TotalSeconds - seconds)
                    .Append(Tween::ScaleTo(*_prize, 1, seconds).SetEase(Ease::OutBack));
}

void MissionCenterInfoDialog::OnMissionClaimed(size_t index) {
  if (_isInputLocked) return;  // PlayForceClaim only shows what is claimed already
  if (!Center().ClaimMission(_stages.Missions[index].Type, _selectedStage)) return;
  SendGear(_missionViews[index]->GearPosition());
  const MissionCenterStages now = Center().Stages();
  if (now.CurrentStage() > _selectedStage)  // the chest is not shown before the machine has made it
    _flow = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, CompleteStage(_selectedStage));
  else
    _stages = now;
}

// While the machine works, the player can still claim chests that were there before, or leave.
void MissionCenterInfoDialog::LockInput(bool isLocked) {
  _isInputLocked = isLocked;
  for (auto* interactable : Object().GetAllInTree<InteractableObject>()) interactable->SetBusy(isLocked);
  if (!isLocked) return;
  _closeButton->SetBusy(false);
  for (const auto& view : _stageViews)
    if (view->GetState().IsClaimable) view->StageButton().SetBusy(false);
}

MissionMachine& MissionCenterInfoDialog::BringMachine(int stage, int gears) {
  auto& machine =
      Instantiate<MissionMachine>(fmt::format("Dialogs/MissionCenter/MissionMachine{}", stage + 1), _machineArea.Get());
  machine.Initialize(gears, int(_stages.Missions.size()));
  SortingExtensions::AddSortingOffset(machine.Object(), GetDialogSortingOrderOffset());
  return machine;
}

// The gear rises, and falls into its socket.
void MissionCenterInfoDialog::SendGear(Vec3 from) {
  constexpr float seconds = 0.85f, rise = 3.5f;
  const Ref<MissionMachine> machine = _machine;
  const int socket = machine->NextSocket();
  const Vec3 to = machine->TakeSocket();
  SceneObject& gear = Instantiate("Dialogs/MissionCenter/GearAnimation", &Object());
  SortingExtensions::AddSortingOffset(gear, GetDialogSortingOrderOffset());
  gear.Get<RecolorController>()->ApplyColor(_selectedStage);
  gear.SetPosition(from);
  const auto path =
      BezierUtils::CalculateCubicBezierPath(from, {from.x, to.y + rise, 0}, to + Vec3(0, rise, 0), to, 40);
  const auto land = [this, machine, socket] {
    machine->AddGear(socket);
    HopForeman();
  };
  Sequence::Create(&gear)
      .Append(Tween::Follow(gear, path, seconds).SetEase(Ease::InOutSine))
      .Join(Tween::TurnAbout(gear, {0, 0, 1}, -540, seconds).SetEase(Ease::Linear))
      .OnComplete({machine.Get(), land})
      .OnKill({&gear, [&gear] { gear.Destroy(); }});
}
void MissionCenterInfoDialog::HopForeman() {
  constexpr float height = 0.7f;
  _hop.Complete();
  const float ground = _foreman->LocalPosition().y;
  _hop = Sequence::Create(this)
             .Append(Tween::MoveLocalTo(*_foreman, Axis::Y, ground + height, 0.18f).SetEase(Ease::OutQuad))
             .Append(Tween::MoveLocalTo(*_foreman, Axis::Y, ground, 0.3f).SetEase(Ease::OutBounce));
}
}  // namespace game
