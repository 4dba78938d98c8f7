#include "mainscene/MainSceneTutorialService.h"

#include "events/crownrush/CrownRushContainer.h"
#include "events/crownrush/TutorialCrownRush.h"
#include "foundation/texts/FastLocalize.h"
#include "levels/NextLevel.h"
#include "levels/dialogs/BoosterUnlockedDialog.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/flow/MainSceneTutorialFlowTask.h"
#include "mainscene/tutorials/TutorialDisplay.h"
#include "mainscene/tutorials/TutorialPrelevelBooster.h"
#include "player/InventoryService.h"

namespace game {
void MainSceneTutorialService::OnLevelWon(int) {
  TryRegisterLevelWonTutorials(InventoryService::Instance().CurrentLevel());
}
void MainSceneTutorialService::TryRegisterLevelWonTutorials(int currentLevel) {
  if (NextLevel::Pending() != LevelKind::Match) return;
  static constexpr std::pair<int, InventoryType> unlocked[] = {
      {LevelDependencies::MagnetBoosterUnlock, InventoryType::MagnetBooster},
      {LevelDependencies::UndoBoosterUnlock, InventoryType::UndoBooster},
      {LevelDependencies::ShuffleBoosterUnlock, InventoryType::ShuffleBooster},
      {LevelDependencies::FreezeBoosterUnlock, InventoryType::FreezeBooster}};
  const auto isMatchNext = [] { return NextLevel::Ready() == LevelKind::Match; };
  for (const auto [level, booster] : unlocked) {
    if (level != currentLevel) continue;
    const auto open = [booster] { BoosterUnlockedDialog::Open(booster); };
    DialogFlowTask::Register(MainSceneFlowTaskOrder::BoosterUnlocked, open, {.IsAvailable = isMatchNext});
  }
}

// Registers the first lesson of the list that is due and whose tile is visible. It is chosen when its turn comes,
// because during a level nobody knows which tiles will have a place on the home screen.
static void RegisterFirstOf(std::span<const DisplayLesson> lessons) {
  const auto choose = [lessons]() -> const DisplayLesson* {
    const auto* tiles = MenuDisplayService::Find();
    if (!tiles || NextLevel::Ready() != LevelKind::Match) return nullptr;
    const auto lesson = std::ranges::find_if(lessons, [tiles](const DisplayLesson& each) {
      const auto* tile = tiles->FindDisplay(each.Tile);
      return tile && tile->Active() && each.IsDue();
    });
    return lesson == lessons.end() ? nullptr : &*lesson;
  };
  const auto isAvailable = [choose] { return choose() != nullptr; };
  std::make_shared<MainSceneTutorialFlowTask>(std::make_unique<TutorialDisplay>(choose),
                                              MainSceneFlowTaskOrder::DisplayTutorial, isAvailable)
      ->Register({.CheckRunning = true});
}
void MainSceneTutorialService::RegisterEventTutorial(int eventType) {
  const auto& lessons = Listed<DisplayLesson>::All();
  const auto lesson = std::ranges::find(lessons, eventType, &DisplayLesson::EventType);
  Assert(lesson != lessons.end(), "an event has no lesson");
  RegisterFirstOf({lesson, 1});
}
void MainSceneTutorialService::TryRegisterEventTutorial() {
  if (!_canShowTutorial || NextLevel::Pending() != LevelKind::Match) return;
  const auto& lessons = Listed<DisplayLesson>::All();
  if (std::ranges::any_of(lessons, &DisplayLesson::IsDue)) RegisterFirstOf(lessons);
}

// Runs a lesson that belongs to an open dialog, so it does not wait for its turn on the lane.
static Routine Run(std::unique_ptr<TutorialBase> lesson) {
  const LockHold isRunning = MainSceneTutorialService::Instance().OnTutorialStarted();
  co_await lesson->Start();
}
static std::unique_ptr<TutorialBase> MakePrelevelLesson(PrelevelDialog& dialog) {
  switch (InventoryService::Instance().CurrentLevel()) {
    case LevelDependencies::LightningBoosterUnlock:
      return std::make_unique<TutorialPrelevelBooster>(dialog.LightningPrelevelButton(),
                                                       FastLocalize::Get("tutorial_mega_firework"));
    case LevelDependencies::TimeBoosterUnlock:
      return std::make_unique<TutorialPrelevelBooster>(dialog.TimePrelevelButton(),
                                                       FastLocalize::Get("tutorial_mega_sandglass"));
    case LevelDependencies::CrownRush:
      return std::make_unique<TutorialCrownRush>(dialog.CrownRush().InfoButton());
    default:
      return nullptr;
  }
}
void MainSceneTutorialService::TryStartPrelevelDialogTutorial(PrelevelDialog& dialog) {
  if (auto lesson = MakePrelevelLesson(dialog))
    ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, Run(std::move(lesson)));
}
}  // namespace game
