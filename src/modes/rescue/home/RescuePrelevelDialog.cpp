/*
 * Offers the waiting rescue level on the home screen, then reports the answer and acts on it.
 * Playing drops the home screen's queued flow tasks and opens the gameplay scene. Skipping marks
 * the level as seen, tells the home page and lets the flow tasks be registered after a short wait.
 * Closing does none of this.
 */
#include "modes/rescue/home/RescuePrelevelDialog.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/MenuInputService.h"
#include "mainscene/home/HomePage.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "modes/rescue/home/RescueRewardTag.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RescuePrelevelDialog);
COMPONENT(RescueLevelPlayButtonContainer);

namespace {
const Listed<LevelPlayButton> PlayButton{{LevelKind::Rescue, "UI/MainScene/RescueLevelPlayButtonContainer"}};

void Tell(RescueLevelDialogActionType action) {
  GameAnalytics::SendRescueLevelActionEvt(RescueLevelDialogType::LevelStart, action);
}

// Gives the home screen time to change its crate before the next flow tasks come. Nothing can be pressed meanwhile.
Routine GoOnWithoutRescue() {
  constexpr float delay = 0.35f;
  // Both holds are locals of the coroutine, so they last over the wait and end with the routine.
  // Without names they would be destroyed at once.
  const auto input = MenuInputService::Instance().HoldInput();
  const auto buttons = MainSceneStateService::Instance().HoldAllButtons();
  co_await Seconds(delay);
  RescueFeatureService::Instance().TryRegisterMainSceneFlowTasks();
}
}  // namespace

void RescuePrelevelDialog::Open() {
  // Two fingers can press the play button at once.
  if (dynamic_cast<RescuePrelevelDialog*>(DialogService::Instance().CurrentDialog())) return;
  DialogService::Instance().OpenDialog<RescuePrelevelDialog>("Dialogs/Rescue/RescuePrelevelDialog");
}

void RescuePrelevelDialog::Initialize() {
  _closeButton->AssignAction({this, [this] { CloseWithoutAction(); }});
  _playButton->AssignAction({this, [this] { Play(); }});
  _skipButton->AssignAction({this, [this] { Skip(); }});
  _rewardTag->Initialize();
}

void RescuePrelevelDialog::Play() {
  Tell(RescueLevelDialogActionType::Play);
  FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).Clear();
  Close();
  Scenes::Instance().OpenRescueGameplayScene();
}
void RescuePrelevelDialog::Skip() {
  Tell(RescueLevelDialogActionType::Skip);
  RescueFeatureService::Instance().MarkRescueLevelAsSeen();
  MainSceneUI::Instance().HomePage().OnOtherLevelSkipped();
  // The routine belongs to the main scene and not to this dialog, which closes on the next line
  // while the wait still runs.
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, GoOnWithoutRescue());
  Close();
}
// The level is not marked as seen, unlike in Skip.
void RescuePrelevelDialog::CloseWithoutAction() {
  Tell(RescueLevelDialogActionType::Close);
  Close();
}
bool RescuePrelevelDialog::CloseByBackButton() {
  CloseWithoutAction();
  return true;
}
}  // namespace game
