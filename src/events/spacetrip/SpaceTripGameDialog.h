#pragma once
#include <memory>

#include "foundation/containers/LockCounter.h"
#include "foundation/tasks/Task.h"
#include "mainscene/DialogWithFpsMeter.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;
class SpaceTripGameController;
class SpaceTripGameTutorial;
class SpaceTripSimulationDataManager;
class TypesetterTemplate;

// The board of the space trip with all that stands around it. When the player leaves it, he sees what he has won there.
class SpaceTripGameDialog final : public DialogWithFpsMeter {
 public:
  static void Open();

  SpaceTripGameDialog();
  ~SpaceTripGameDialog() override;
  void Initialize();
  // For tests: with balls that don't come from the event.
  void Initialize(std::unique_ptr<SpaceTripSimulationDataManager> data);

  using DialogWithFpsMeter::Show;
  void Show(bool animate = true, bool overlay = false) override;
  void Close(bool animate = true) override;
  bool CloseByBackButton() override;
  void SetSortingOrder(int dialogOrder) override;
  // Ends the lesson, which blocks all touches until the ball has landed: the ball stands still while another dialog
  // hides the board.
  void Disabled() override { EndLesson(); }

 protected:
  game::FpsRecordSource FpsRecordSource() const override { return FpsRecordSource::SpaceTrip; }
  void PlayShowAnimation() override { OnShowAnimationCompleted(); }
  void OnShowAnimationCompleted() override;
  bool PlayShowAnimationOnReturnFromDialogStack() const override { return false; }

 private:
  void PlaceButtons();
  void UpdateTimerText();
  void EndLesson();
  // Asks first if balls would be lost. Returns whether the dialog has closed.
  bool TryClose();

  Ref<SpriteRenderer> _sky;
  Ref<SpaceTripGameController> _gameController;
  Ref<ActionButton> _infoButton, _closeButton;
  Ref<TypesetterTemplate> _timerText;
  Ref<SceneObject> _timer, _lastChance;

  LockHold _event;
  std::unique_ptr<SpaceTripSimulationDataManager> _data;
  std::unique_ptr<SpaceTripGameTutorial> _tutorial;
  Task _tutorialTask;
  int _cachedStep = 0;  // the last claimed step when the dialog opened
  bool _isLastChance = false, _isFirstTime = false, _isClosed = false;
  Subscription _secondPassed, _synced, _sizeChanged, _ballShot;
  FIELDS(DialogWithFpsMeter, _sky, _gameController, _infoButton, _closeButton, _timerText, _timer, _lastChance)
};
}  // namespace game
