#include "modes/merge/dialogs/MergeInfoDialog.h"

#include "collection/sets/Celebrations.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "modes/merge/MergeAnalytics.h"
#include "modes/merge/MergeFlow.h"
#include "modes/merge/MergeLook.h"
#include "modes/merge/board/MergeEnergyPanel.h"
#include "modes/merge/board/MergeGameBoard.h"
#include "modes/merge/dialogs/MergeMarathonContent.h"
#include "modes/merge/dialogs/MergeTitleView.h"
#include "modes/merge/lessons/MergeRewardTutorialController.h"
#include "modes/merge/lessons/MergeTutorialController.h"
#include "modes/merge/trees/MergeItemTreeDialog.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(MergeInfoDialog);

static MergeEventService& Game() {
  return MergeEventService::Instance();
}

MergeInfoDialog::MergeInfoDialog() = default;
MergeInfoDialog::~MergeInfoDialog() = default;

void MergeInfoDialog::Initialize(const std::string& reason) {
  _event = Game().HoldEvent();
  ShowLook();
  _sizeChanged = CameraService::Instance().KeepPlaced({this, [this] { RepositionDialog(); }});

  _closeButton->AssignAction({this, [this] { TryClose(); }});
  _infoButton->AssignAction({this, [this] {
    // It hides the board, and with it what a lesson or the end of the event is showing.
    if (!_isEnding && !_lessonTask.IsRunning()) MergeFlow::OpenStepTutorial();
  }});
  _generatorButton->AssignAction({this, [this] { PressGenerator(); }});
  _selectedItemTreeButton->AssignAction({this, [this] { OpenItemTree(); }});
  _grandPrizeButton->AssignAction({this, [this] { ShowGrandPrizeTooltip(SortingLayer::Dialog, true); }});

  _itemSelected = Board().OnItemSelected.Subscribe({this, [this](int itemId) { SelectItem(itemId); }});
  _energyPanel->Initialize();
  Board().Initialize(*_generatorMouth, *_energyPanel);
  _stepReached =
      Board().OnStepReached.Subscribe({this, [this](int level, glm::ivec2 cell) { CelebrateStep(level, cell); }});
  Track().Initialize();
  _eventTimer->Initialize([] { return std::max<int64_t>(Game().RemainingTime(), 0); }, {});
  _energyChanged = Game().OnEnergyChanged.Subscribe({this, [this] { ShowEnergy(); }});
  // The server knows of moves on another device.
  _synced = Game().OnEventSyncNeeded.Subscribe({this, [this] { ShowNewRecord(); }});
  ShowProgress(Game().CurrentStage());
  ShowEnergy();
  _twinsThrown = Board().OnTwinsThrown.Subscribe({this, [this](glm::ivec2 gift, glm::ivec2 twin) {
    // Only one lesson runs at a time. Without the lesson of the chests, the player simply keeps both.
    if (_lessonTask.IsRunning()) return Game().EndRewardTutorial();
    Teach(std::make_unique<MergeRewardTutorialController>(*this, gift, twin));
  }});
  _isTeachingBoard = Game().IsWaitingForGameplayTutorial();
  Game().OnInfoDialogShown();
  GameAnalytics::SendMergeDialogOpenEvt(reason);
  if (!_isTeachingBoard) return;
  Game().SetMainTutorialAsShown();
  Teach(std::make_unique<MergeTutorialController>(*this));
}

void MergeInfoDialog::ShowLook() {
  const MergeLook& look = MergeLookService::Instance().Look();
  _illustrationRenderer->SetSprite(look.Illustration);
  _gameplayBackgroundRenderer->SetSprite(look.Background);
  _title->Initialize(look.Text("FullTitle"));
}

// From top to bottom: the picture with the title, the road, the board, and what belongs to it. The board takes the
// height that is left, and the picture as much as the board leaves it.
void MergeInfoDialog::RepositionDialog() {
  constexpr float pictureHeights[] = {7.11f, 6, 4.71f};
  constexpr float boardHeights[] = {7.6f, 8.55f, 0};  // the board must be higher than this for that picture
  constexpr float roadHeight = 2.969f, aboveBoard = 0.72f, belowBoard = 2.96f, largestBoard = 9.5f;
  constexpr float prizeWidth = 2.9f, margin = 0.65f;
  constexpr float shelf = 0.5f;  // so much of the picture is hidden behind the road
  const auto& camera = CameraService::Instance();
  const float width = camera.ScreenWidth(), top = camera.GetTopPosition(false),
              bottom = camera.GetBottomPosition(false);
  const auto boardHeightFor = [&](float picture) {
    return top - bottom - picture - roadHeight - aboveBoard - belowBoard;
  };
  size_t choice = 0;
  while (choice < 2 && boardHeightFor(pictureHeights[choice]) <= boardHeights[choice]) ++choice;
  const float free = boardHeightFor(pictureHeights[choice]), board = std::min(free, largestBoard);
  const float scale = board / largestBoard;
  // What the board does not need goes half above it and half below.
  const float roadTop = top - pictureHeights[choice] - (free - board) / 2;

  const Vec2 picture = _illustrationRenderer->Sprite() ? _illustrationRenderer->Sprite()->Size : Vec2(1);
  const float pictureScale = std::max({width / picture.x, (top - roadTop + shelf) / picture.y, 1.f});
  _illustrationRenderer->Object().SetLocalScale(pictureScale);
  _illustrationRenderer->Object().SetLocalPosition({0, roadTop - shelf + picture.y * pictureScale / 2, 0});

  _middleSectionObject->SetLocalPosition({0, roadTop - roadHeight / 2, 0});
  _middleBackground->SetSize({width + 1, roadHeight + 0.3f});
  _grandPrizePivot->SetLocalPosition({width / 2 - prizeWidth / 2, 0, 0});
  Track().ResizeContent(width - prizeWidth);
  Track().Object().SetLocalPosition({-prizeWidth / 2, 0, 0});

  const float boardMiddle = roadTop - roadHeight - aboveBoard - board / 2;
  _boardPivot->SetLocalPosition({0, boardMiddle, 0});
  _boardPivot->SetLocalScale(scale);
  _bottomSectionParent->SetLocalPosition({0, (boardMiddle - board / 2 + bottom) / 2, 0});
  _bottomSectionParent->SetLocalScale(std::max(scale, 0.9f));
  const float wallTop = roadTop - roadHeight;
  if (const auto& wall = _gameplayBackgroundRenderer->Sprite()) {
    const float wallScale = std::max(width / wall->Size.x, 1.f);
    _gameplayBackgroundRenderer->Object().SetLocalScale(wallScale);
    _gameplayBackgroundRenderer->Object().SetLocalPosition({0, wallTop - wall->Size.y * wallScale / 2, 0});
  }

  const float y = camera.GetTopPosition(true) - margin;
  _closeButton->Object().SetLocalPosition({width / 2 - margin, y, 0});
  _infoButton->Object().SetLocalPosition({margin - width / 2, y, 0});
  _eventTimer->Object().SetLocalPosition({0, y, 0});
  // Between the timer and the toys of the picture.
  constexpr float toys = 2.1f, titleHeight = 1.8f;
  const float titleTop = y - margin, titleBottom = roadTop + toys * pictureScale;
  const float room = (titleTop - titleBottom) / titleHeight;
  _title->Object().SetLocalPosition({0, std::min((titleTop + titleBottom) / 2, titleTop), 0});
  _title->Object().SetLocalScale(std::clamp(room, 0.6f, 1.f));
  _title->Object().SetActive(room > -0.2f);  // a little of it may lie on the toys
}

void MergeInfoDialog::SetSortingOrder(int dialogOrder) {
  DialogWithFpsMeter::SetSortingOrder(dialogOrder);
  Board().SetBaseOrder(GetDialogSortingOrderOffset());
  _energyPanel->SetBaseOrder(GetDialogSortingOrderOffset());
}

void MergeInfoDialog::ShowEnergy() {
  const bool hasEnergy = Game().EnergyCount() > 0;
  _activeGenerator->SetActive(hasEnergy);
  _passiveGenerator->SetActive(!hasEnergy);
  _pressesWithoutEnergy = 0;
}
void MergeInfoDialog::ShowProgress(int stage) {
  const int steps = Game().CurrentEventData()->StepCount();
  _grandPrizeProgressText->SetText(FillPlaces("{0} / {1}", {TextOf(stage), TextOf(steps)}));
  _grandPrizeTick->SetActive(stage == steps && !_grandPrizeChest->IsActive());
}

void MergeInfoDialog::Say(const std::string& term) const {
  MainSceneUI::Instance().ShowFloatingMessageAtPositionWithDuration(
      FastLocalize::Get(term), _generatorButtonObject->Position() + Vec3(0, 1.65f, 0), SortingLayer::Dialog, 0.4f,
      0.12f, 0.59f);
}
void MergeInfoDialog::PressGenerator() {
  constexpr int patience = 3;
  if (!_canGenerate || _isEnding) return;
  if (_isTeachingBoard && _lessonTask.IsRunning()) {
    Board().Generate(true);
    return TutorialGeneratorButtonClicked();
  }
  switch (Board().Generate()) {
    case MergeGameBoard::Answer::BoardIsFull:
      return Say("merge_board_full_warning");
    case MergeGameBoard::Answer::TryLater:
      return Say("try_again_message");
    case MergeGameBoard::Answer::NoEnergy:
      if (_pressesWithoutEnergy++ < patience || !MergeFlow::TryShowNoEnergyDialog())
        return Say("merge_board_no_energy_warning");
      _pressesWithoutEnergy = 0;
      return;
    default:
      return;
  }
}

// The server knows of moves on another device. A lesson ends, because what it waits for may never come now.
void MergeInfoDialog::ShowNewRecord() {
  if (_isEnding) return;
  if (Game().GetState() == MergeState::Finished) {
    Close(true);
    return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("event_finished"));
  }
  _lessonTask.Destroy();
  Game().OnInfoDialogShown();  // he sees the new energy here
  Board().Reload();
  Track().ShowProgress();
  ShowProgress(Game().CurrentStage());
  ShowEnergy();
  Say("merge_board_synced");
}

// ---- What stands around the board

GenericTooltipDisplay& MergeInfoDialog::ShowGrandPrizeTooltip(SortingLayer layer, bool isTemporary) {
  auto& tooltip =
      RewardTooltip::InitializeRewardTooltip({.SourceInteractable = _grandPrizeButton.Get(),
                                              .Parent = &Object(),
                                              .TargetPoint = _grandPrizePivot->Position() - Vec3(0, 1.2f, 0),
                                              .ArrowPositionAnchor = TooltipArrowAnchorType::Right,
                                              .ArrowPosition = -1.5f},
                                             Game().CurrentEventData()->GrandPrize());
  tooltip.SetSorting(layer, 900);
  tooltip.Show(isTemporary);
  return tooltip;
}
MergeGameBoard& MergeInfoDialog::Board() const {
  return *_mergeGameBoard;
}
MergeMarathonContent& MergeInfoDialog::Track() const {
  return *_marathonContent;
}
SceneObject& MergeInfoDialog::SelectedItemButton() const {
  return _selectedItemTreeButton->Object();
}

void MergeInfoDialog::SelectItem(int itemId) {
  const bool wasSelected = std::exchange(_selectedItemId, itemId) > 0;
  SceneObject& button = SelectedItemButton();
  if (itemId == 0) {
    if (wasSelected)
      _buttonGoes = Tween::ScaleTo(button, 0, 0.35f).SetEase(Ease::InOutSine).OnKill({&button, [&button] {
        button.SetActive(false);
        button.SetLocalScale(1);
      }});
    else if (!_buttonGoes.IsActive())
      button.SetActive(false);
    return;
  }
  _buttonGoes.Kill();
  button.SetActive(true);
  const bool isMain = Game().CurrentEventData()->ItemTypeOf(itemId) == MergeItemType::Main;
  _selectedItemTreeIcon->SetSprite(MergeLookService::Instance().Look().Item(itemId).Picture);
  _selectedItemTreeBackground->SetSprite(
      Resources::Instance().Load<Sprite>(isMain ? "Kit/ButtonBlue" : "Kit/ButtonYellow"));
  _selectedItemTreeText->SetText(FastLocalize::Get("level_with_number", MergeEventUtils::GetItemLevel(itemId)));
}
void MergeInfoDialog::OpenItemTree() {
  if (_selectedItemId > 0) MergeItemTreeDialog::Open(_selectedItemId, _lessonTask.IsRunning());
}

void MergeInfoDialog::Teach(std::unique_ptr<TutorialBase> lesson) {
  _lesson = std::move(lesson);
  // Whatever stops the lesson, Destroy gives the board back to the player.
  _lessonTask =
      ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, _lesson->Start(), {.OnKill = {this, [this] {
    if (_lesson) _lesson->Destroy();
  }}});
}

void MergeInfoDialog::Disabled() {
  if (!Object().IsActive()) _lessonTask.Destroy();
}

// ---- The way out

bool MergeInfoDialog::TryClose() {
  if (_isEnding || _lessonTask.IsRunning()) return false;
  if (MergeFlow::TryShowAreYouSureDialog({this, [this] { Finish(); }})) return true;
  Game().RemainingTime() < 1 ? Finish() : Close(true);
  return true;
}
void MergeInfoDialog::Finish() {
  Game().FinishEvent();
  _end = Game().TakeFinale();
  if (!_end) return Close(true);
  _isEnding = true;
  _finale = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, ShowFinale());
}
// Card packs of steps that were not celebrated here are shown on the home screen.
static void LeavePacks() {
  bool isAnyLeft = false;
  for (int step = 1; step <= Game().CurrentStage(); ++step)
    isAnyLeft |= CardPacks::Instance().LeaveOpened(MergeEventService::StageClaim(step));
  if (isAnyLeft) Celebrations::Register();
}
void MergeInfoDialog::Close(bool animate) {
  if (std::exchange(_isClosed, true)) return;
  for (Task* task : {&_steps, &_finale, &_lessonTask}) task->Destroy();
  _lesson.reset();
  LeavePacks();
  if (auto* home = MainSceneUI::Find()) home->DisableFloatingMessage();
  DialogWithFpsMeter::Close(animate);
  Game().OnInfoDialogClosed();
  GameAnalytics::SendMergeDialogClosedEvt();
  if (_end) MergeFlow::Instance().ShowEnd(*_end);
}
}  // namespace game
