#include "gameplay/tutorials/GameplayTutorialService.h"

#include "abtest/services/FtueTutorialEarlyAbService.h"
#include "engine/device/CrashReporter.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "events/itemhunt/ItemHuntGameplayTutorial.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "gameplay/input/GameplayInputService.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/tutorials/GameplayTutorialFlowTask.h"
#include "gameplay/tutorials/TutorialBoardBooster.h"
#include "gameplay/tutorials/TutorialDialogBased.h"
#include "gameplay/tutorials/TutorialInGameBooster.h"
#include "gameplay/tutorials/TutorialLevel0001.h"
#include "gameplay/tutorials/TutorialLevel0002.h"
#include "levels/data/LevelDataService.h"
#include "levels/session/LevelDependencies.h"
#include "player/InventoryService.h"
#include "superball/SuperBallService.h"
#include "superball/level/SuperBallGameplayTutorial.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
namespace {
std::unique_ptr<TutorialBase> MakeBoosterLesson(InventoryType type, std::string_view term) {
  return std::make_unique<TutorialInGameBooster>(type, FastLocalize::Get(term));
}

// Null for a level that teaches nothing.
std::unique_ptr<TutorialBase> MakeLesson(int level) {
  using Kind = TutorialBoardBooster::Kind;
  const auto& wanted = FtueTutorialEarlyAbService::Instance();
  switch (level) {
    case LevelDependencies::FirstTutorial:
      if (!wanted.IsTutorial1Step1Enabled() || !TutorialLevel0001::CanPlay()) return nullptr;
      return std::make_unique<TutorialLevel0001>(wanted.IsTutorial1Step2Enabled());
    case LevelDependencies::TimeTutorial:
      return wanted.IsTutorial2Enabled() ? std::make_unique<TutorialLevel0002>() : nullptr;
    case LevelDependencies::MagnetBoosterUnlock:
      return MakeBoosterLesson(InventoryType::MagnetBooster, "booster_vacuum_info");
    case LevelDependencies::MatchTutorial:
      return wanted.IsTutorial4Enabled() ? std::make_unique<TutorialDialogBased>() : nullptr;
    case LevelDependencies::UndoBoosterUnlock:
      return MakeBoosterLesson(InventoryType::UndoBooster, "booster_spring_info");
    case LevelDependencies::ShuffleBoosterUnlock:
      return MakeBoosterLesson(InventoryType::ShuffleBooster, "booster_fan_info");
    case LevelDependencies::FreezeBoosterUnlock:
      return MakeBoosterLesson(InventoryType::FreezeBooster, "booster_icegun_info");
    case LevelDependencies::LightningItemTutorial:
      return std::make_unique<TutorialBoardBooster>(Kind::Lightning, FastLocalize::Get("tutorial_firework"));
    case LevelDependencies::TimeItemTutorial:
      return std::make_unique<TutorialBoardBooster>(Kind::Clock, FastLocalize::Get("tutorial_sandglass"));
    default:
      return nullptr;
  }
}
}  // namespace

bool GameplayTutorialService::CanPlayGameplayTutorials() {
  return InventoryService::Instance().CurrentLevel() == LevelDataService::Instance().LoadedLevelIndex();
}
bool GameplayTutorialService::ShouldUseRandomOnItemGeneration() {
  return !CanPlayGameplayTutorials() ||
         LevelDataService::Instance().LoadedLevelIndex() != LevelDependencies::FirstTutorial;
}

void GameplayTutorialService::Initialize() {
  const int level = InventoryService::Instance().CurrentLevel();
  if (CanPlayGameplayTutorials()) {
    if (auto lesson = MakeLesson(level)) GameplayTutorialFlowTask::Register(std::move(lesson));
  } else {
    LogManager::LogInfo(LogTag::Gameplay,
                        "GameplayTutorialService: Cannot start tutorials for level {}, current level is {}", level,
                        LevelDataService::Instance().LoadedLevelIndex());
    CrashReporter::Instance().LogEvent("LevelDataCurrentLevelMismatch");
  }
  if (SuperBallService::Instance().ShouldShowGameplayTutorial())
    GameplayTutorialFlowTask::Register(std::make_unique<SuperBallGameplayTutorial>());
  if (!ItemHuntEventService::Instance().ShouldShowGameplayTutorial()) return;
  // If this level has another lesson already, the one about the item hunt is never shown.
  const auto& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::Gameplay);
  if (lane.Tasks({.Active = true, .Upcoming = true}).empty())
    GameplayTutorialFlowTask::Register(std::make_unique<ItemHuntGameplayTutorial>());
  else
    ItemHuntEventService::Instance().SetGameplayTutorialAsShown();
}
void GameplayTutorialService::ResetService() {
  FlowTaskService::Instance().Lane(FlowTaskLaneType::Gameplay).Clear();
}

LockHold GameplayTutorialService::OnTutorialStarted() {
  GameplayInputService::Instance().TryClearCurrentHighlightedItem();
  return GameplaySceneStateService::Instance().GameTutorialActive.Hold();
}
}  // namespace game
