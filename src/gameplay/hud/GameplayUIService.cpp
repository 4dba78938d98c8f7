/*
 * Builds the level's top and bottom panel from templates chosen by difficulty, and passes level
 * start, reset and changes of screen size on to them. Initialize has to run first, because the
 * panel accessors and the other methods that use the panels dereference references that it alone
 * fills. UpdateView then keeps two containers at the board's safe position, one of them only while
 * no item is repositioning. Pause and offer dialogs go through DialogService, and the callbacks of
 * an offer are handed on to its dialog.
 */
#include "gameplay/hud/GameplayUIService.h"

#include "LevelData.pb.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/board/GameplayDistanceCalculator.h"
#include "gameplay/dialogs/EgoSpaceDialog.h"
#include "gameplay/dialogs/EgoTimeDialog.h"
#include "gameplay/dialogs/PauseDialog.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/timer/GameplayFreezeEffect.h"
#include "levels/data/LevelDataService.h"
#include "levels/packs/PackJourneyService.h"
#include "player/InventoryService.h"
#include "system/CameraService.h"
#include "ui/FadingAndFloatingText.h"
#include "ui/dialogs/DialogService.h"

namespace game {
COMPONENT(GameplayUIService);

namespace {
// Also the last index of the names in TopPanelTemplate, so a further difficulty needs both
// extended.
constexpr int UltraHard = 3;
// In front of everything on the board, however high the heap is.
constexpr float MessageDepth = -21.5f;

// A pack tutorial level has its own panel, whatever its difficulty. Otherwise the difficulty picks
// the name: 2 gives GameplayTopPanelSuperHard, while values outside 0 to 3, such as -1 or 5, fall
// back to Normal.
std::string TopPanelTemplate(int difficulty) {
  const int level = InventoryService::Instance().CurrentLevel();
  if (PackJourneyService::Instance().ShouldShowLevelItemPackTutorialLevel(level))
    return "UI/Gameplay/GameplayTopPanelPackLevel";
  static constexpr const char* names[] = {"Normal", "Hard", "SuperHard", "UltraHard"};
  return std::string("UI/Gameplay/GameplayTopPanel") +
         names[difficulty >= 0 && difficulty <= UltraHard ? difficulty : 0];
}
}  // namespace

GameplayTopPanel& GameplayUIService::TopPanel() const {
  return *_topPanel;
}
GameplayBottomPanel& GameplayUIService::BottomPanel() const {
  return *_bottomPanel;
}
GameplayFreezeEffect& GameplayUIService::FreezeEffect() const {
  return *_freezeEffect;
}

void GameplayUIService::Initialize() {
  const LevelData* level = LevelDataService::Instance().LevelData();
  // Without level data the level counts as difficulty 0 and gets the Normal top panel and the
  // plain bottom panel.
  const int difficulty = level ? level->difficulty() : 0;
  _topPanel = &Instantiate<GameplayTopPanel>(TopPanelTemplate(difficulty), _topPanelContainer.Get());
  _bottomPanel = &Instantiate<GameplayBottomPanel>(
      difficulty == UltraHard ? "UI/Gameplay/GameplayBottomPanelUltraHard" : "UI/Gameplay/GameplayBottomPanel",
      _bottomPanelContainer.Get());
  _bottomPanel->Initialize();
  _topPanel->Initialize();
  _freezeEffect->Initialize();
  // Subscribed last, because FitScreen uses both panels and they must exist by the time the camera
  // reports a new size.
  _screenChanged = CameraService::Instance().OnCameraSizeChanged.Subscribe({this, [this] { FitScreen(); }});
}
void GameplayUIService::FitScreen() {
  GameplayBoardService::Instance().FitScreen();
  _topPanel->FitScreen();
  _bottomPanel->FitScreen();
  _freezeEffect->FitScreen();
}
void GameplayUIService::OnLevelStart() {
  _bottomPanel->OnLevelStart();
}
void GameplayUIService::ResetService() {
  _bottomPanel->Reset();
  _topPanel->Reset();
}

void GameplayUIService::UpdateView() {
  const Vec3 safePosition = GameplayBoardService::Instance().DistanceCalculator().GetSafePosition();
  Object().SetRotation(CameraService::Instance().GetCameraRotation());
  _distanceUpdateContainerAlways->SetPosition(safePosition);
  // An item in the Repositioning state holds this lock. Moving the container during that time
  // would shift the target of a flight that is already under way.
  if (!GameplaySceneStateService::Instance().ItemRepositioning.IsLocked())
    _distanceUpdateContainerWhileItemsAreStatic->SetPosition(safePosition);
  _bottomPanel->UpdateItemContainerShadows(true);
}

// There is a single text object, so a new message takes over the one that may still be floating.
void GameplayUIService::ShowFloatingMessageAtPosition(const std::string& message, Vec2 position) {
  _floatingText->SetPosition({position, MessageDepth});
  _floatingText->SetText(message);
  _floatingText->DoAnimation(true);
}

void GameplayUIService::TryShowPauseDialog() {
  if (!GoalService::Instance().DoesRemainingGoalExist()) return;
  DialogService::Instance().OpenDialog<PauseDialog>(
      "Dialogs/PauseDialog", Callback<>([] { GameplayAnalyticsService::Instance().RegisterPause(); }));
}

// Closes whatever dialogs are open before the offer appears, so the offer is not stacked on top of
// another dialog.
template <class Dialog>
static void ShowOffer(const std::string& path, Callback<> onSuccess, Callback<> onFailure) {
  auto& dialogs = DialogService::Instance();
  dialogs.CloseAllDialogsSilent();
  dialogs.OpenDialog<Dialog>(path, std::move(onSuccess), std::move(onFailure));
}
void GameplayUIService::ShowEgoTimeDialog(Callback<> onSuccess, Callback<> onFailure) {
  ShowOffer<EgoTimeDialog>("Dialogs/EgoTimeDialog", std::move(onSuccess), std::move(onFailure));
}
void GameplayUIService::ShowEgoSpaceDialog(Callback<> onSuccess, Callback<> onFailure) {
  ShowOffer<EgoSpaceDialog>("Dialogs/EgoSpaceDialog", std::move(onSuccess), std::move(onFailure));
}
}  // namespace game
