#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class AudioSource;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class ButtonWithLoadingView;
class DialogTimer;
class EventStageChestReward;
class RankMedal;
class RecolorController;
struct RaceMember;

// A member of the race: his rank, picture, name and stars, and for the leader the chest of the stage.
class RiriDudaMemberEntry final : public Component {
 public:
  void Initialize(const RaceMember& member);
  EventStageChestReward& Chest() const;

 private:
  Ref<RankMedal> _rank;
  Ref<SceneObject> _profileViewContainer;
  Ref<engine::TextRenderer> _nicknameText, _teamNameText, _progressText;
  Ref<EventStageChestReward> _chest;
  FIELDS(Component, _rank, _profileViewContainer, _nicknameText, _teamNameText, _progressText, _chest)
};

// The race as it stands: who leads, with how many stars, and how long it still goes.
class RiriDudaInfoDialog : public DialogBase {
 public:
  void Initialize();
  void Enabled() override;

 protected:
  // For RiriDudaResultDialog, which shows the same.
  void ShowRace();
  ActionButton& CloseButton() const;
  ButtonWithLoadingView& ContinueButton() const;

 private:
  void ShowMembers();
  void OnTimeIsUp();

  Ref<ActionButton> _closeButton, _infoButton;
  Ref<ButtonWithLoadingView> _continueButton;
  Ref<DialogTimer> _eventTimer;
  Ref<engine::TextRenderer> _stageText;
  Ref<RecolorController> _recolorController;
  Ref<SceneObject> _opponentEntries;
  Ref<engine::AudioSource> _audioSource;
  bool _isHeard = false;
  FIELDS(DialogBase, _closeButton, _infoButton, _continueButton, _eventTimer, _stageText, _recolorController,
         _opponentEntries, _audioSource)
};
}  // namespace game
