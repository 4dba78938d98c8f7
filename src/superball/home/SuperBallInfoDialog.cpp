/*
 * Opens the dialog about the super ball and fills it according to the state the caller passes in.
 * Open hands its arguments to the dialog service and reports one of three kinds of dialog to
 * analytics. Initialize connects the buttons, puts one of two view templates into the dialog and,
 * if a lesson is wanted, starts Teach. The lesson and the info button share _isInfoButtonClicked,
 * by which the tutorial learns that the button was pressed.
 */
#include "superball/home/SuperBallInfoDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/MainSceneTutorialService.h"
#include "superball/SuperBallAnalytics.h"
#include "superball/SuperBallService.h"
#include "ui/SlicedProgressBar.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"
#include "ui/tutorials/InfoButtonTutorial.h"

namespace game {
COMPONENT(SuperBallInfoDialog);
COMPONENT(SuperBallStateBasedView);

// Defined here because the header only declares InfoButtonTutorial, and the unique_ptr needs the
// whole type to delete it.
SuperBallInfoDialog::~SuperBallInfoDialog() = default;

void SuperBallInfoDialog::Open(bool isSuperBallActive, int progress, Callback<> play, bool shouldShowTutorial) {
  DialogService::Instance().OpenDialog<SuperBallInfoDialog>("Dialogs/SuperBall/SuperBallInfoDialog", isSuperBallActive,
                                                            progress, std::move(play), shouldShowTutorial);
  // The lesson takes precedence: a dialog with a lesson is reported as such even if the ball is
  // active.
  GameAnalytics::SendSuperBallDialogShownData(shouldShowTutorial  ? SuperBallDialogType::Lesson
                                              : isSuperBallActive ? SuperBallDialogType::Active
                                                                  : SuperBallDialogType::Inactive);
}

void SuperBallInfoDialog::Initialize(bool isSuperBallActive, int progress, Callback<> play, bool shouldShowTutorial) {
  _closeButton->AssignAction({this, [this] { Close(); }});
  _playButton->AssignAction({this, [this, play] {
    Close();
    play();
  }});
  _infoButton->AssignAction({this, [this] { ShowExplanation(); }});

  // If ten levels are needed, a progress of 9 leaves 1 and picks the text for a single level,
  // while 7 puts a 3 into the other one.
  const int missing = SuperBallService::LevelCountToActivate - progress;
  const std::string text = isSuperBallActive ? FastLocalize::Get("super_ball_active_dialog")
                           : missing == 1    ? FastLocalize::Get("super_ball_inactive_dialog_single")
                                             : FastLocalize::Get("super_ball_inactive_dialog", missing);
  Instantiate<SuperBallStateBasedView>(
      isSuperBallActive ? "Dialogs/SuperBall/SuperBallActiveView" : "Dialogs/SuperBall/SuperBallInactiveView",
      _stateBasedViewParent.Get())
      .Initialize(progress, text);

  if (!shouldShowTutorial) return;
  // Counts as shown once the lesson starts, not when it is completed.
  SuperBallService::Instance().SetFingerTutorialAsShown();
  _tutorial = std::make_unique<InfoButtonTutorial>(_infoButton->Object(), [this] { return _isInfoButtonClicked; });
  Start(Teach());
}
Routine SuperBallInfoDialog::Teach() {
  // Lives in the coroutine, so the tutorial counts as running until StartInDialog is done.
  const LockHold isRunning = MainSceneTutorialService::Instance().OnTutorialStarted();
  co_await _tutorial->StartInDialog();
}

void SuperBallInfoDialog::ShowExplanation() {
  _isInfoButtonClicked = true;
  DialogService::Instance().OpenDialog<GenericStepTutorialDialog>("Dialogs/Tutorial/SuperBallTutorialDialog");
}

void SuperBallStateBasedView::Initialize(int progress, const std::string& infoText) {
  _infoText->SetText(infoText);
  _progressBar->Initialize(SuperBallService::LevelCountToActivate, progress, false);
}
}  // namespace game
