#pragma once
#include <memory>
#include <string>
#include <vector>

#include "foundation/containers/LockCounter.h"
#include "foundation/tasks/Task.h"
#include "mainscene/DialogWithFpsMeter.h"
#include "modes/merge/MergeEventService.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;
class DialogTimer;
class GenericTooltipDisplay;
class MergeDialogTitle;
class MergeEnergyPanel;
class MergeGameBoard;
class MergeMarathonContent;
class TutorialBase;
class TypesetterTemplate;

// The screen of the merge event: its board, the button that throws new things onto it, and the road to the grand prize.
class MergeInfoDialog final : public DialogWithFpsMeter {
 public:
  MergeInfoDialog();
  ~MergeInfoDialog() override;
  // `reason` tells statistics why the board was opened. MergeFlow opens it, after it has loaded the event's look.
  void Initialize(const std::string& reason);

  void Close(bool animate = true) override;
  bool CloseByBackButton() override { return TryClose(); }
  void SetSortingOrder(int dialogOrder) override;
  // Dialogs of a lesson open above the board. A dialog that hides the board ends the lesson, which would cover it.
  void Disabled() override;

  // ---- For the lessons
  MergeGameBoard& Board() const;
  MergeMarathonContent& Track() const;
  SceneObject& GeneratorButton() const { return *_generatorButtonObject; }
  SceneObject& SelectedItemButton() const;
  SceneObject& MiddleSection() const { return *_middleSectionObject; }
  GenericTooltipDisplay& ShowGrandPrizeTooltip(SortingLayer layer, bool isTemporary);
  // Nothing new is being celebrated.
  bool IsNewItemFoundFlowFinished() const { return !_steps.IsRunning(); }
  // While a lesson explains something else, the button throws nothing.
  void SetCanGenerate(bool canGenerate) { _canGenerate = canGenerate; }
  // For the lesson of the board: the button was pressed, and has thrown what the lesson explains.
  Event<> TutorialGeneratorButtonClicked;

 protected:
  game::FpsRecordSource FpsRecordSource() const override { return FpsRecordSource::Merge; }
  bool PlayShowAnimationOnReturnFromDialogStack() const override { return false; }

 private:
  void ShowLook();
  void RepositionDialog();
  void ShowEnergy();
  void ShowProgress(int stage);
  void ShowNewRecord();
  void PressGenerator();
  void Say(const std::string& term) const;
  void SelectItem(int itemId);
  void OpenItemTree();
  void Teach(std::unique_ptr<TutorialBase> lesson);

  // False if the dialog stays open, because a lesson runs or the event's end is being shown.
  bool TryClose();
  void Finish();
  void CelebrateStep(int level, glm::ivec2 cell);
  Routine CelebrateSteps();
  Routine CelebrateNow(int level, glm::ivec2 cell);
  Routine ShowLargeItem(int level, glm::ivec2 cell);
  Routine ShowFinale();

  Ref<SpriteRenderer> _illustrationRenderer, _gameplayBackgroundRenderer, _middleBackground;
  Ref<MergeDialogTitle> _title;
  Ref<SceneObject> _middleSectionObject, _boardPivot, _bottomSectionParent, _generatorButtonObject, _generatorMouth;
  Ref<SceneObject> _activeGenerator, _passiveGenerator, _grandPrizePivot, _grandPrizeChest, _grandPrizeTick;
  Ref<DialogTimer> _eventTimer;
  Ref<ActionButton> _closeButton, _infoButton, _generatorButton, _grandPrizeButton, _selectedItemTreeButton;
  Ref<TypesetterTemplate> _grandPrizeProgressText, _selectedItemTreeText;
  Ref<SpriteRenderer> _selectedItemTreeIcon, _selectedItemTreeBackground;
  Ref<MergeMarathonContent> _marathonContent;
  Ref<MergeGameBoard> _mergeGameBoard;
  Ref<MergeEnergyPanel> _energyPanel;

  LockHold _event;
  std::optional<MergeEventService::Finale> _end;  // how the event has ended, while that is shown
  int _selectedItemId = 0, _pressesWithoutEnergy = 0;
  bool _canGenerate = true, _isTeachingBoard = false, _isEnding = false, _isClosed = false;
  struct Step {
    int Level;
    glm::ivec2 Cell;
  };
  std::vector<Step> _newSteps;
  Tween _buttonGoes;  // shrinks the button of the selected item
  Task _steps, _finale, _lessonTask;
  std::unique_ptr<TutorialBase> _lesson;
  Subscription _sizeChanged, _energyChanged, _synced, _itemSelected, _stepReached, _twinsThrown;
  FIELDS(DialogWithFpsMeter, _illustrationRenderer, _gameplayBackgroundRenderer, _middleBackground, _title,
         _middleSectionObject, _boardPivot, _bottomSectionParent, _generatorButtonObject, _generatorMouth,
         _activeGenerator, _passiveGenerator, _grandPrizePivot, _grandPrizeChest, _grandPrizeTick, _eventTimer,
         _closeButton, _infoButton, _generatorButton, _grandPrizeButton, _selectedItemTreeButton,
         _grandPrizeProgressText, _selectedItemTreeText, _selectedItemTreeIcon, _selectedItemTreeBackground,
         _marathonContent, _mergeGameBoard, _energyPanel)
};
}  // namespace game
