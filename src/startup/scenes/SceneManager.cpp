/*
 * Takes the game from its first moment to its first scene, and later shows, hides or covers the
 * loading view. Created opens the general scope and starts StartGame, which brings up the loading
 * screen, sets up the device, goes through the popups and runs the setup steps; a batch of jobs
 * then calls InitializeNextScene. Restart takes the same way without SetupGame. Until the first
 * scene is chosen _activeSceneEnum stays None, and ChangeScene parks what others ask for.
 */
#include "startup/scenes/SceneManager.h"

#include "abtest/EarlyAbTestService.h"
#include "database/DatabaseHelperService.h"
#include "engine/Engine.h"
#include "engine/device/Device.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/scene/ComponentClass.h"
#include "engine/texts/Texts.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/EarlyExceptionCatcher.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/EmojiUtils.h"
#include "levels/WelcomeBackService.h"
#include "levels/data/LevelDataService.h"
#include "levels/saves/GameplayLoadService.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "player/GameLogicCallbackService.h"
#include "player/InventoryService.h"
#include "social/account/ATTUtils.h"
#include "social/account/ConsentUtils.h"
#include "social/account/UserLoginService.h"
#include "social/legal/LegalOperationsService.h"
#include "social/notifications/NotificationService.h"
#include "startup/gates/AccessUtils.h"
#include "startup/scenes/GameStartupProfilerService.h"
#include "startup/scenes/JobBatchRunner.h"
#include "startup/scenes/LoadingScreen.h"
#include "startup/scenes/SetupSteps.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/DeviceUtils.h"
#include "system/OSFontFallback.h"
#include "ui/dialogs/system/NoSpaceLeftUtils.h"
#include "ui/input/InputListener.h"
#include "ui/input/InputService.h"

namespace game {
COMPONENT(SceneManager);
using enum ServiceScopeType;

// Defined here and not in the header, because the unique_ptr members need the full types of
// JobBatchRunner and EarlyExceptionCatcher, which are only declared there.
SceneManager::SceneManager() = default;
SceneManager::~SceneManager() = default;

void SceneManager::Created() {
  _earlyErrors = std::make_unique<EarlyExceptionCatcher>();
  _diskIsFull = _earlyErrors->DiskIsFull.Subscribe([] { NoSpaceLeftUtils::ShowPopup(); });
  // Asked before the setup steps initialize the database, so that the answer tells of earlier
  // launches and not of this one.
  _isFirstLaunchSinceInstall = !DatabaseHelperService::IsGeneralDatabaseExist();
  auto& scopes = ScopeManager::Instance();
  scopes.CreateScope(GeneralApplicationScope);
  // Find and Instance in the header cast the registered Scenes to SceneManager without a check, so
  // no other class may be registered under that type.
  scopes.GetServiceScope(GeneralApplicationScope)->RegisterService<Scenes>(*this);
  _quitting = Engine::Instance().Quitting.Subscribe({this, [] {
    LogManager::LogInfo(LogTag::Device, "Quit from game.");
    Guarded("quit", [] { ScopeManager::Instance().OnQuit(); });
    LogManager::Dispose();  // the last lines reach the disk
  }});
  _start = Start(StartGame());
}

Routine SceneManager::StartGame() {
  co_await OpenLoadingScreen();
  _initialSplashTime = Clock::Instance().RealTime();
  SetupGame();
  co_await ShowStartupPopups();
  co_await InitializeGame();
}

// SetupGame is not called again: the device and the language are set up, and the general services have stayed.
void SceneManager::Restart() {
  // From here on ShowStartupPopups leaves out the early AB test, which is only initialized on the
  // first launch.
  _isFirstLaunchSinceInstall = false;
  _activeSceneEnum = SceneEnum::None;  // other changes wait for the first scene again
  _start.Stop();                       // it may still wait for an answer of the player
  _sceneEnd.Stop();                    // what has led here; the next request to restart is another one
  _start = Start(StartAgain());
}
Routine SceneManager::StartAgain() {
  co_await OpenLoadingScreen();
  co_await ShowStartupPopups();
  co_await InitializeGame();
}

Routine SceneManager::OpenLoadingScreen() {
  // The scope comes first: the input listener hangs on its scope object, and later the setup steps
  // add their components there too.
  ScopeManager::Instance().CreateScope(ApplicationScope);
  auto& scope = *ScopeManager::Instance().GetServiceScope(ApplicationScope);
  SceneObject::Create("InputListenerScenenode", &scope.ScopeObject()).Add<InputListener>();
  auto& camera = CameraService::Instance();
  camera.CalculateCameraSize();
  _loadingScreen = &Instantiate<LoadingScreen>("Scenes/LoadingScreen", &camera.Container());
  _loadingScreen->Object().SetLocalPosition({0, 0, 2.5f});
  _loadingScreen->Initialize();
  co_await _loadingScreen->Show(false, LoadingArtworkType::Splash, "", true);
}

void SceneManager::SetupGame() {
  auto& screen = Screen::Instance();
  LogManager::LogInfo(LogTag::Device, "Screen resolution: {}x{}", screen.Width(), screen.Height());
  LogManager::LogInfo(LogTag::Device, "Current game version: {}", Constants::GameVersion().ToString());
  for (const auto& folder : Engine::Instance().Options().Content)
    LogManager::LogInfo(LogTag::Device, "Streaming assets path: {}", folder.string());
  LogManager::LogInfo(LogTag::Device, "Region name: {}", Constants::RegionName());
  OSFontFallback::Register();
  const LanguageNames& language = NamesOf(Constants::DeviceLanguage());
  LogManager::LogInfo(LogTag::Device, "Initializing game language: {}/{}", language.Name, language.Code);
  Texts::Instance().SetCurrent(Constants::DeviceLanguage());
  const int refreshRate = Device::Instance().About().RefreshRate;
  // Only a 90 Hz display gets its own rate. A display with 60 Hz runs at 60, and so does one with
  // 120 Hz.
  screen.SetFrameRate(refreshRate == 90 ? 90 : 60);
  LogManager::LogInfo(LogTag::Device, "Screen refresh rate: {} | Target frame rate set as: {}", refreshRate,
                      screen.FrameRate());
  const auto testLevels = Engine::Instance().Options().Data / "Levels";
  if (!std::filesystem::exists(testLevels)) {
    LogManager::LogWarning(LogTag::Level, "AB test levels directory not found, creating one.");
    WriteFile(testLevels / "notaneasteregg.txt", "settings|gearleft\n");  // a full disk is told in the log
  }
  EmojiUtils::LoadEmojiLib();
  DeviceUtils::SetEstimatedQuality();
  DeviceUtils::DecreaseResolutionIfRequired();
}

// Each popup waits for the answer to the one before.
Routine SceneManager::ShowStartupPopups() {
  const auto profiler = []() -> auto& { return GameStartupProfilerService::Instance(); };
  // The count is 1 on the first pass and 2 after one restart; InitializeNextScene goes by it. Both
  // times are 0 again once a pass has reached the first scene, so they describe only the first
  // start.
  profiler().Initialize(++_initializeCount, _engineStartupTime, _initialSplashTime);
  CountryRestrictionUtils::TryShowCountryRestrictionPopup();
  profiler().StartProfiling(ProfilerIdentifier::ConsentShown);
  co_await ConsentUtils::TryShowConsentPopup();
  profiler().StopProfiling(ProfilerIdentifier::ConsentShown);
  if (_isFirstLaunchSinceInstall) {
    EarlyAbTestService::Instance().Initialize();
  } else {
    LogManager::LogInfo(LogTag::EarlyAbTest, "Early Ab Test skipped due to general db exist.");
  }
  profiler().StartProfiling(ProfilerIdentifier::VPPAShown);
  co_await LegalOperationsService::TryShowVppaDialog();
  profiler().StopProfiling(ProfilerIdentifier::VPPAShown);
  profiler().StartProfiling(ProfilerIdentifier::ATTPopup);
  co_await ATTUtils::TryShowATTAuthorizationPopup();
  profiler().StopProfiling(ProfilerIdentifier::ATTPopup);
}

// The job is taken by value, so it lives in the frame of this routine for as long as it is
// awaited.
static Routine Timed(ProfilerIdentifier as, Routine job) {
  GameStartupProfilerService::Instance().StartProfiling(as);
  co_await job;
  GameStartupProfilerService::Instance().StopProfiling(as);
}
Routine SceneManager::InitializeGame() {
  // False means that the database could not be set up. The start ends here, with no scene chosen
  // and the loading screen still up.
  if (!RunSetupSteps()) co_return;
  // The request for this progress went out in the BackendService step, so the other steps have run
  // while the answer was on its way.
  co_await UserLoginService::Instance().WaitForProgress();
  if (!NotificationService::DidRequestAuthorizationBefore()) {
    auto& profiler = GameStartupProfilerService::Instance();
    profiler.StartProfiling(ProfilerIdentifier::NotificationPopup);
    NotificationService::RequestAuthorization();
    profiler.StopProfiling(ProfilerIdentifier::NotificationPopup);
    SetAnyStartupPopupShown();
  }
  constexpr float timeout = 3;
  // The runner is a member because this routine ends right after Start, while the jobs are still
  // to be waited for. The way to the first scene leads through its callback alone.
  _lastJobs = std::make_unique<JobBatchRunner>("Initialize", ApplicationScope, timeout,
                                               Callback<>{this, [this] { InitializeNextScene(); }});
  _lastJobs->AddJob(
      Timed(ProfilerIdentifier::EarlyAbConsume, EarlyAbTestService::Instance().TryConsumeEarlyAbTestData()));
  _lastJobs->AddJob(Timed(ProfilerIdentifier::WelcomeBackDelay,
                          WelcomeBackService::Instance().TryWaitUntilWelcomeBackConsumedTask()));
  _lastJobs->Start();
}

void SceneManager::InitializeNextScene() {
  // Raised while _activeSceneEnum is still None: a listener that asks for a scene gets it parked,
  // and it opens after the first one.
  OnGameInitialized();
  // ChangeScene would park the first scene as well if this were still None, and then nothing would
  // ever open it.
  _activeSceneEnum = SceneEnum::Splash;
  Change first{
      .Target = SceneEnum::MainScene, .LoadingText = "loading_indicator", .FadeIn = false, .MinWaitTime = 1.2f};
  const bool isFirstStart = _initializeCount == 1;
  auto& saved = GameplayLoadService::Instance();
  // Only the first pass may lead straight into a level. On level 1 the rescue level is tried
  // before the current one; on level 12 a valid save is needed. Whatever cannot be loaded, and
  // each restart, leaves MainScene as the target.
  if (isFirstStart && InventoryService::Instance().CurrentLevel() == 1) {
    saved.ClearSaveData();  // the first level always begins anew
    if (RescueFeatureService::Instance().TryLoadRescueLevel())
      first.Target = SceneEnum::RescueGameplayScene;
    else if (LevelDataService::Instance().LoadCurrentLevel())
      first.Target = SceneEnum::GameplayScene;
  } else if (isFirstStart && saved.IsSaveDataValid()) {
    // IsSaveDataValid is checked again here, because since the save was read the server may have told what another
    // phone has won.
    GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnGameStateLoaded);
    if (saved.TryLoadLastLevelData())
      first.Target = SceneEnum::GameplayScene;
    else
      saved.LeaveLevel();
  }
  ChangeScene(std::move(first));

  auto& profiler = GameStartupProfilerService::Instance();
  profiler.LogResults();
  profiler.SendProfilerData();
  _initialSplashTime = _engineStartupTime = 0;
}

void SceneManager::ShowLoadingView() {
  ScopeManager::Instance().CreateTask(ApplicationScope, _loadingScreen->Show(false, ""));
}
// A running change of scenes hides the loading screen itself, when the new scene is built.
void SceneManager::HideLoadingView() {
  if (SceneChangeInProgress()) return;
  ScopeManager::Instance().CreateTask(ApplicationScope, _loadingScreen->Hide(false));
}
LockHold SceneManager::Cover() {
  // The hold is taken before the routine starts, which would otherwise find nothing covered and
  // end at once. Further covers share the running routine, and a scene change keeps the loading
  // screen up until the last hold is gone.
  LockHold hold = _cover.Hold();
  if (!_silence.IsRunning()) _silence = Start(KeepSilentWhileCovered());
  return hold;
}
Routine SceneManager::KeepSilentWhileCovered() {
  const auto playOrStop = [] {
    // Looked up anew on each call, because the audio service is added by a setup step and may not
    // be there yet.
    if (auto* audio = AudioService::Find()) audio->PlaySong();
  };
  playOrStop();
  while (IsCovered()) co_await NextFrame();
  playOrStop();
}

InputService* SceneManager::ActiveInput() const {
  return _activeScene ? _activeScene->GetInputService() : nullptr;
}
void SceneManager::ShowFloatingMessage(const std::string& message) {
  // The message is dropped when there is no scene or it is still loading: BuildScene fills
  // _activeScene some time before Initialize is through.
  if (_activeScene && _activeScene->IsInitialized()) _activeScene->ShowFloatingMessage(message);
}
bool SceneManager::IsLoadingViewTaskRunning() const {
  return _loadingScreen && _loadingScreen->IsLoadingViewTaskRunning();
}
}  // namespace game
