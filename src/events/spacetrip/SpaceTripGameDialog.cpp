#include "events/spacetrip/SpaceTripGameDialog.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "events/spacetrip/SpaceTripQuitWarningDialog.h"
#include "events/spacetrip/SpaceTripRewards.h"
#include "events/spacetrip/board/SpaceTripDataManager.h"
#include "events/spacetrip/board/SpaceTripGameController.h"
#include "events/spacetrip/board/SpaceTripGameTutorial.h"
#include "events/spacetrip/board/SpaceTripProgressContainer.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TimeUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/PlaceTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SpaceTripGameDialog);

static SpaceTripEventService& Trip() {
  return SpaceTripEventService::Instance();
}

SpaceTripGameDialog::SpaceTripGameDialog() = default;
SpaceTripGameDialog::~SpaceTripGameDialog() = default;

void SpaceTripGameDialog::Open() {
  if (Trip().IsInDoubt()) return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("try_again_message"));
  if (Trip().RemainingTime() < 1) Trip().DidSawDialogAfterEventEnd = true;
  DialogService::Instance().OpenDialog<SpaceTripGameDialog>("SpaceTrip/SpaceTripGameDialog");
}
void SpaceTripGameDialog::Initialize() {
  Initialize(std::make_unique<SpaceTripEventDataManager>());
}
void SpaceTripGameDialog::Initialize(std::unique_ptr<SpaceTripSimulationDataManager> data) {
  _event = Trip().HoldEvent();
  _data = std::move(data);
  _isLastChance = Trip().GetState() == SpaceTripEventState::FinishedWithExtraBall;
  _cachedStep = Trip().LastClaimedStep();
  _isFirstTime = Trip().IsInfoDialogFirstTimeOpening();
  _gameController->Initialize(*_data);
  _sizeChanged = CameraService::Instance().KeepPlaced({this, [this] { PlaceButtons(); }});
  _closeButton->AssignAction({this, [this] { TryClose(); }});
  _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { UpdateTimerText(); }});
  _synced = Trip().OnSyncedInfoReceived.Subscribe({this, [this] { Close(true); }});
  UpdateTimerText();
  _lastChance->SetActive(_isLastChance);
  // The bubble about the last chance is in the way of the ball.
  _ballShot = Trip().OnBallCountSet.Subscribe({this, [this] { _lastChance->SetActive(false); }});
  if (Trip().TryConsumeTutorial()) {
    _tutorial = std::make_unique<SpaceTripGameTutorial>(*_gameController);
    _gameController->Progress().SetTutorialSession();
    _tutorialTask = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, _tutorial->Start());
  }
  Trip().SetHasInfoDialogSeen();
  Trip().OnInfoOrJoinDialogShown();
}

// In the upper corners of the screen, whatever its size. The sky covers it all.
void SpaceTripGameDialog::PlaceButtons() {
  constexpr float margin = 0.65f, usualSky = 2.05f, stageText = 8.3f;
  const auto& camera = CameraService::Instance();
  _sky->Object().SetLocalScale(std::max(camera.ScaleToCover(_sky->Size()), usualSky));
  const float x = camera.ScreenWidth() / 2 - margin, y = camera.GetTopPosition(true) - margin;
  _closeButton->Object().SetLocalPosition({x, y, 0});
  _infoButton->Object().SetLocalPosition({-x, y, 0});
  PlaceTimer(*_timer, {-x, y, 0}, 0.85f, stageText);
}
void SpaceTripGameDialog::UpdateTimerText() {
  const int64_t seconds = Trip().RemainingTime();
  _timerText->SetText(seconds > 0 ? TimeUtils::ToShortTimeFormat(seconds) : FastLocalize::Get("finished"));
}

void SpaceTripGameDialog::Show(bool animate, bool overlay) {
  DialogWithFpsMeter::Show(animate, overlay);
  GameAnalytics::SendSpaceTripDialogOpenData(Trip().Info());
}
void SpaceTripGameDialog::OnShowAnimationCompleted() {
  DialogWithFpsMeter::OnShowAnimationCompleted();
  if (std::exchange(_isFirstTime, false) && !_tutorial) _gameController->Progress().ShowGrandPrizeTooltip();
}
void SpaceTripGameDialog::SetSortingOrder(int dialogOrder) {
  DialogWithFpsMeter::SetSortingOrder(dialogOrder);
  _gameController->SetBallBaseSortingOrder(GetDialogSortingOrderOffset());
}

bool SpaceTripGameDialog::TryClose() {
  if (_gameController->IsPlaying()) return false;
  if (!_isLastChance || Trip().IsAllStepsCompleted() || Trip().CurrentBallCount() < 1) {
    Close(true);
    return true;
  }
  SpaceTripQuitWarningDialog::Open(Trip().CurrentBallCount(), {this, [this] {
    Trip().ClaimExtraBallReward();
    Close(true);
  }});
  return false;
}
bool SpaceTripGameDialog::CloseByBackButton() {
  return !_tutorialTask.IsRunning() && TryClose();
}
void SpaceTripGameDialog::EndLesson() {
  _tutorialTask.Destroy();
  _tutorial.reset();
}
void SpaceTripGameDialog::Close(bool animate) {
  if (std::exchange(_isClosed, true)) return;
  EndLesson();
  _gameController->Progress().Dispose();
  DialogWithFpsMeter::Close(animate);
  SpaceTripRewards::ShowSince(_cachedStep);
  if (Trip().CurrentSegmentData()) GameAnalytics::SendSpaceTripQuitData(Trip().Info());
}
}  // namespace game
