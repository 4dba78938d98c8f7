#pragma once
#include <memory>
#include <string>
#include <vector>

#include "foundation/app/FocusAwareStopwatch.h"
#include "foundation/scopes/IScene.h"
#include "foundation/scopes/Service.h"

namespace game {
// The steps of a change of scenes that are timed. Reports carry these names.
// clang-format off
#define SCENE_CHANGE_TASKS(Step) \
  Step(LoadingScreenShow) Step(PreviousSceneDestroy) Step(UnloadUnusedAssets) Step(BeforeScopeCreated) \
  Step(PreloadDLCs) Step(LoadingScreenTaskCheck) Step(MinWaitPadding) Step(LoadingCompleted) Step(LoadingScreenHide) \
  Step(MainSceneScopeCreate) Step(MainSceneProtoformLoad) Step(MainSceneLevelDataLoad) \
  Step(MainSceneServiceInitialize) Step(MainSceneBackendCommands) Step(LevelWonAnimationWait) \
  Step(GameplayScopeCreate) Step(GameplayPoolingInitialize) Step(GameplaySceneProtoformLoad) \
  Step(GameplayServiceInitialize) Step(LevelCreate) Step(LevelResume) Step(RescueGameplayScopeCreate) \
  Step(RescueGameplayPoolingInitialize) Step(RescueGameplaySceneProtoformLoad) Step(RescueGameplayServiceInitialize) \
  Step(RescueLevelCreate)
// clang-format on
#define AS_ENUMERATOR(name) name,
enum class SceneChangeTask { SCENE_CHANGE_TASKS(AS_ENUMERATOR) };
#undef AS_ENUMERATOR

// Measures every change of scenes but the first, which belongs to the start, and reports it. Time that the game spends
// in the background does not count. Outside a change nothing is measured.
class SceneChangeProfilerService final
    : public Service<SceneChangeProfilerService, ServiceScopeType::GeneralApplicationScope> {
 public:
  void BeginSceneChange(SceneEnum from, SceneEnum to);
  void CompleteSceneChange();
  bool IsProfiling() const { return bool(_total); }

 private:
  friend class SceneChangeTimer;
  struct Result {
    SceneChangeTask Task;
    std::string Part;
    double Seconds;
  };
  std::string Report() const;  // as JSON

  std::unique_ptr<FocusAwareStopwatch> _total;
  std::vector<Result> _results;
  SceneEnum _from = SceneEnum::None, _to = SceneEnum::None;
  int _sceneChangeCount = 0;
};

// Times one of these steps as long as it lives, or a part of the step that has a name of its own:
//   const SceneChangeTimer timer(SceneChangeTask::LevelCreate);
class SceneChangeTimer {
 public:
  explicit SceneChangeTimer(SceneChangeTask task, std::string part = {});
  ~SceneChangeTimer();
  SceneChangeTimer(const SceneChangeTimer&) = delete;
  SceneChangeTimer& operator=(const SceneChangeTimer&) = delete;

 private:
  const SceneChangeTask _task;
  const std::string _part;
  const FocusAwareStopwatch _stopwatch;
  const int _change;  // a timer that outlives its scene change is ignored
};
}  // namespace game

template <>
struct engine::EnumNames<game::SceneChangeTask> {
#define AS_TEXT(name) #name,
  static constexpr std::string_view Names[] = {SCENE_CHANGE_TASKS(AS_TEXT)};
#undef AS_TEXT
};
#undef SCENE_CHANGE_TASKS
