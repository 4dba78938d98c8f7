#pragma once
#include "analytics/FpsMeter.h"
#include "events/missioncenter/MissionCenterStages.h"
#include "foundation/tasks/Task.h"
#include "mainscene/DialogWithFpsMeter.h"
#include "mainscene/rewards/GenericRewardFlowController.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;
class DialogTimer;
class GenericModalDialogTitleController;
class MissionEntryView;
class MissionMachine;
class MissionStageView;
class TypesetterTemplate;

// The machine hall of the mission center. The player takes the gears of his completed missions, each flies into the
// machine of the stage, and the last one makes it give its chest. When the event has ended with work that nobody has
// claimed, the dialog claims all of it and shows how.
class MissionCenterInfoDialog final : public DialogWithFpsMeter {
 public:
  void Initialize(bool isFirstOpening, bool isForceClaim);
  void Show(bool animate = true, bool overlay = false) override;
  void Close(bool animate = true) override;
  bool CloseByBackButton() override;
  void SetActiveState(bool state) override;
  void Destroyed() override;

  // For MissionCenterTutorial.
  SceneObject& StageArea() const { return *_stageArea; }
  SceneObject& Missions() const { return *_missionArea; }

 protected:
  void OnShowAnimationCompleted() override;
  game::FpsRecordSource FpsRecordSource() const override { return FpsRecordSource::MissionCenter; }
  bool PlayShowAnimationOnReturnFromDialogStack() const override { return false; }

 private:
  void PlaceParts();
  void UpdateStages();
  void ShowPrize();
  void SelectStage(int stage);
  void ShowMissions(bool isLocked, bool areNew = true);
  void OnStageClicked(int stage);
  void OnMissionClaimed(size_t index);
  void LockInput(bool isLocked);
  MissionMachine& BringMachine(int stage, int gears);
  void SendGear(Vec3 from);
  void HopForeman();
  // Whether only chests are left to claim, if anything.
  bool AreMissionsOver() const;
  void ShowFinished();
  void UpdateFinishButton();

  void OpenChest(int stage);
  Routine Explain(bool isFirstOpening);
  Routine CompleteStage(int stage);
  Routine UnlockMissions();
  Routine PlayForceClaim(MissionCenterStages before);

  Ref<SpriteRenderer> _background;
  Ref<SceneObject> _top, _bottom, _machineArea, _foreman, _stageArea, _missionArea, _completedArea;
  Ref<GenericModalDialogTitleController> _completedTitle;
  Ref<SceneObject> _prize, _prizeCard;  // what is in the chest of the selected stage
  Ref<ActionButton> _closeButton, _finishButton;
  Ref<DialogTimer> _timer;
  Ref<TypesetterTemplate> _timeText, _finishText;
  Ref<SpriteRenderer> _completedBackdrop;
  std::vector<Ref<MissionStageView>> _stageViews;
  std::vector<Ref<MissionEntryView>> _missionViews;

  MissionCenterStages _stages;
  int _selectedStage = 0;
  bool _isForceClaim = false, _isInputLocked = false, _isExplaining = false;
  Ref<MissionMachine> _machine;
  Ref<SceneObject> _prizeRewards;
  std::vector<RewardData> _claimed;  // is shown when the dialog has closed
  Task _flow, _explanation;
  Tween _hop, _finish, _shake, _makingRoom;
  std::vector<Sequence> _fireworks;
  Subscription _synced, _screenChanged;
  FIELDS(DialogWithFpsMeter, _background, _top, _bottom, _machineArea, _foreman, _stageArea, _missionArea,
         _completedArea, _completedTitle, _prize, _prizeCard, _closeButton, _finishButton, _timer, _timeText,
         _finishText, _completedBackdrop, _stageViews, _missionViews)
};
}  // namespace game
