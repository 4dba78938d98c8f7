#include "modes/rescue/RescueGameplayScene.h"

#include <RescueLevel/RescueLevelData.pb.h>

#include "analytics/SceneChangeProfilerService.h"
#include "foundation/scopes/GameScene.h"
#include "levels/data/RandomService.h"
#include "modes/rescue/feature/RescueAssetManagementService.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "modes/rescue/feature/RescueLevelDataService.h"
#include "modes/rescue/pile/RescueGameplayPhysicsService.h"
#include "modes/rescue/pile/RescueGameplayPoolingService.h"
#include "modes/rescue/pile/RescueItemPhysicsMaterialService.h"
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"
#include "modes/rescue/pile/RescueMatchItemCatalog.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescueGameplayUIService.h"
#include "modes/rescue/play/RescueLevelInputService.h"
#include "modes/rescue/play/RescueLevelSessionService.h"
#include "modes/rescue/scenery/RescueScenery.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
using enum ServiceScopeType;

static std::vector<LockHold> HoldInput(bool alsoFlowTasks) {
  std::vector<LockHold> holds;
  holds.push_back(RescueLevelInputService::Instance().HoldInput());
  if (alsoFlowTasks)
    holds.push_back(FlowTaskService::Instance().Lane(FlowTaskLaneType::RescueLevel).ConsumeLock.Hold());
  return holds;
}
static const Listed<GameScene> Rescue{
    {.At = SceneEnum::RescueGameplayScene,
     .Scope = RescueGameplayScope,
     .IsLevel = true,
     .Make = []() -> std::unique_ptr<IScene> { return std::make_unique<RescueGameplayScene>(); },
     .HoldInput = &HoldInput,
     .Pools = []() -> PoolingManager& { return RescueGameplayPoolingService::Instance(); }}};

InputService* RescueGameplayScene::GetInputService() const {
  return RescueLevelInputService::Find();
}
void RescueGameplayScene::ShowFloatingMessage(const std::string& message) {
  RescueGameplayUIService::Instance().ShowFloatingMessage(message);
}

Routine RescueGameplayScene::Initialize(Callback<> onScopeCreated) {
  // Marked before anything can fail, so that a level that cannot be built is not offered again.
  RescueFeatureService::Instance().MarkRescueLevelAsSeen();
  const auto* level = RescueLevelDataService::Instance().RescueLevelData();
  Assert(level, "no rescue level is loaded");
  {
    const SceneChangeTimer timer(SceneChangeTask::RescueGameplayScopeCreate);
    ScopeManager::Instance().CreateScope(RescueGameplayScope);
    onScopeCreated();
  }
  CameraService::Instance().ResetCameraPosition();
  {
    const SceneChangeTimer timer(SceneChangeTask::RescueGameplayPoolingInitialize);
    RescueGameplayPoolingService::Instance().Initialize(*level);
  }
  {
    const SceneChangeTimer timer(SceneChangeTask::RescueGameplaySceneProtoformLoad);
    Instantiate("Scenes/Rescue/RescueGameplayScene",
                &ScopeManager::Instance().GetServiceScope(RescueGameplayScope)->ScopeObject());
  }
  {
    const SceneChangeTimer timer(SceneChangeTask::RescueGameplayServiceInitialize);
    RescueGameplayPhysicsService::Instance().Initialize();
    RescueGameplayUIService::Instance().Initialize();
    RescueLevelInputService::Instance().Initialize();
  }
  const double start = Clock::Instance().RealTime();
  co_await CreateLevel();
  _isInitialized = true;
  co_await NextFrame();
  if (const double rest = 0.25 - (Clock::Instance().RealTime() - start); rest > 0) co_await Seconds(rest);
}

Routine RescueGameplayScene::CreateLevel() {
  const auto& level = *RescueLevelDataService::Instance().RescueLevelData();
  const auto type = RescueLevelDataUtils::GetLayoutType(level.layouttype());
  std::optional<SceneChangeTimer> step;  // each new one ends the one before
  step.emplace(SceneChangeTask::RescueLevelCreate, "CommonBundleLoad");
  co_await RescueAssetManagementService::Instance().LoadBundles(type, level.name());
  step.emplace(SceneChangeTask::RescueLevelCreate, "LayoutDataResolve");
  const auto layout = RescueLevelLayoutData::Read(type);
  Assert(layout != nullptr, "Cannot load level layout");
  step.emplace(SceneChangeTask::RescueLevelCreate, "ContentLoad");
  co_await RescueMatchItemCatalog::Instance().LoadContent(&level);
  step.emplace(SceneChangeTask::RescueLevelCreate, "LayoutPrepare");
  RescueGameplayPhysicsService::Instance().ApplyLayoutSettings(*layout);
  RescueItemPhysicsMaterialService::Instance().Initialize(layout->ItemPhysics);
  auto& random = RescueLevelGenerationRandomService::Instance();
  random.Initialize(level.levelstartseed());
  RescueLevelLayoutBuilder::Instance().PrepareLevelLayout(layout, level, random.Generator());
  RescueScenery::Instance().Initialize(type, level);
  step.emplace(SceneChangeTask::RescueLevelCreate, "SessionCreate");
  RescueLevelSessionService::Instance().CreateSession();
}

void RescueGameplayScene::OnLoadingCompleted() {
  RescueGameManager::Instance().StartLevel();
  FlowTaskService::Instance().Lane(FlowTaskLaneType::RescueLevel).Consume();
  AudioService::Instance().PlaySong();
}

void RescueGameplayScene::Destroy() {
  Guarded("end of a rescue level", [] {
    if (auto* sessions = RescueLevelSessionService::Find()) sessions->DestroySession();
  });
}
}  // namespace game
