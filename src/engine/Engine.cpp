#include "engine/Engine.h"

#include <mutex>
#include <thread>

#include "engine/Failure.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Animators.h"
#include "engine/audio/Audio.h"
#include "engine/core/FrameProbe.h"
#include "engine/desk/Desk.h"
#include "engine/device/AdMediation.h"
#include "engine/device/AnalyticsLibrary.h"
#include "engine/device/AttributionKit.h"
#include "engine/device/CrashReporter.h"
#include "engine/device/Device.h"
#include "engine/device/KeyStore.h"
#include "engine/device/Keyboard.h"
#include "engine/device/Notifications.h"
#include "engine/device/PaymentWindow.h"
#include "engine/device/Phone.h"
#include "engine/device/SignInKit.h"
#include "engine/device/Store.h"
#include "engine/device/SupportKit.h"
#include "engine/drawing/Canvas.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Screen.h"
#include "engine/files/AddedContent.h"
#include "engine/files/ParsedFiles.h"
#include "engine/files/Preferences.h"
#include "engine/files/Workers.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/physics2d/Physics2D.h"
#include "engine/text/Fonts.h"
#include "engine/texts/Texts.h"
#include "engine/tweens/Tweens.h"
#include "engine/web/CurlWebClient.h"
#include "engine/web/WebSocket.h"

namespace engine {
namespace {
// The services are created from top to bottom and destroyed from bottom to top.
struct Services {
  explicit Services(const EngineOptions& options)
      : PhonePart(options.MakePhone ? options.MakePhone() : std::make_unique<Desk>()),
        ClockPart(!options.Headless),
        RandomPart(options.Headless),
        ResourcesPart(options.Content),
        PreferencesPart(options.Data / "preferences.json"),
        AudioPart(options.Headless),
        WebPart(options.MakeWebClient ? options.MakeWebClient() : std::make_unique<CurlWebClient>()),
        ScreenPart(options.Width, options.Height) {}

  std::unique_ptr<Phone> PhonePart;
  Clock ClockPart;
  Random RandomPart;
  Resources ResourcesPart;
  AddedContent AddedContentPart;
  ParsedFiles ParsedFilesPart;
  Texts TextsPart;
  // The first two stand before the workers, which report to them until they end.
  std::unique_ptr<AnalyticsLibrary> AnalyticsPart = PhonePart->MakeAnalyticsLibrary();
  std::unique_ptr<CrashReporter> CrashReporterPart = PhonePart->MakeCrashReporter();
  std::unique_ptr<AttributionKit> AttributionPart = PhonePart->MakeAttributionKit();
  Workers WorkersPart;
  Preferences PreferencesPart;
  std::unique_ptr<Device> DevicePart = PhonePart->MakeDevice();
  std::unique_ptr<SignInKit> SignInPart = PhonePart->MakeSignInKit();
  std::unique_ptr<SupportKit> SupportPart = PhonePart->MakeSupportKit();
  std::unique_ptr<AdMediation> AdMediationPart = PhonePart->MakeAdMediation();
  std::unique_ptr<Notifications> NotificationsPart = PhonePart->MakeNotifications();
  Audio AudioPart;
  std::unique_ptr<KeyStore> KeyStorePart = PhonePart->MakeKeyStore();
  std::unique_ptr<WebClient> WebPart;
  WebSockets WebSocketsPart;
  Keyboard KeyboardPart;
  Input InputPart;

  Routines RoutinesPart;
  std::unique_ptr<Store> StorePart = PhonePart->MakeStore();
  std::unique_ptr<PaymentWindow> PaymentPart = PhonePart->MakePaymentWindow();

  Physics PhysicsPart;
  Physics2D Physics2DPart;

  Tweens TweensPart;

  Animators AnimatorsPart;

  Screen ScreenPart;
  Drawing DrawingPart;
  Fonts FontsPart;

  Scene ScenePart;
};
}  // namespace

// Libraries and workers may answer while the services are still being made, and until the last one has ended.
struct Engine::Parts {
  std::mutex PostedMutex;
  std::vector<std::function<void()>> Posted;
  bool IsAsleep = false;  // what the device has told us
  bool IsPaused = false;  // what the game was last told
  std::optional<Services> All;
};

Engine::Engine(EngineOptions options) : _options(std::move(options)), _parts(std::make_unique<Parts>()) {
  _parts->All.emplace(_options);
  if (!_options.Headless) _parts->All->DrawingPart.OpenWindow();
}
// Like a phone, the engine puts the game to sleep before it ends it.
Engine::~Engine() {
  NotifyPause(true);
  TellPause();
  Quitting();
  _parts->All.reset();  // here, because some C++ libraries clear the pointer `_parts` before they destroy what it owns
}

static std::string failure;
void FailGame(std::string reason) {
  failure = std::move(reason);
}

// The game relies on the order of these phases.
void Engine::Frame(double seconds) {
  Services& parts = *_parts->All;
  const auto begin = [probe = FrameProbe::Find()](const char* phase) {
    if (probe) probe->Begin(phase);
  };

  begin("network");
  parts.ClockPart.Advance(seconds);
  const auto endPhase = [&] { parts.RoutinesPart.Step(WaitPhase::Any); };

  parts.AdMediationPart->Step();
  TellPause();

  if (_options.Headless) {  // so that work in the background always takes one frame, however long it really takes
    parts.WorkersPart.WaitUntilIdle();
    parts.WebPart->WaitUntilIdle();
    parts.WebSocketsPart.WaitUntilIdle();
  }
  parts.WebPart->Update();
  parts.WebSocketsPart.Update();
  RunPosted();
  endPhase();

  begin("input");
  if (Canvas* window = parts.DrawingPart.Window()) window->ReadEvents();
  parts.InputPart.Read();

  begin("physics");
  parts.PhysicsPart.Frame(parts.ClockPart.FrameTime());

  begin("updates");
  parts.ScenePart.StartNewcomers();
  parts.ScenePart.Update();
  begin("routines");
  parts.RoutinesPart.Step(WaitPhase::Routines);

  begin("tweens");
  parts.TweensPart.Step(parts.ClockPart.FrameTime());
  endPhase();

  begin("animators");
  parts.AnimatorsPart.Step(AnimatorMode::Frame, parts.ClockPart.FrameTime());
  endPhase();

  begin("late updates");
  parts.ScenePart.StartNewcomers();  // nothing is drawn before it has started
  parts.ScenePart.LateUpdate();

  begin("sound");
  parts.AudioPart.Step(seconds);

  begin("drawing");
  if (Canvas* window = parts.DrawingPart.Window()) window->Show();

  begin("end of frame");
  parts.RoutinesPart.Step(WaitPhase::EndOfFrame);
  parts.ScenePart.EndFrame();
  parts.PreferencesPart.Step(parts.ClockPart.RealTime());
  begin(nullptr);
  if (!failure.empty()) throw std::runtime_error(std::exchange(failure, {}));
}

void Engine::Run() {
  using Clock = std::chrono::steady_clock;
  for (auto last = Clock::now(); !_quits;) {
    const auto now = Clock::now();
    Frame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
    // Usually Frame waits for the screen. While other windows cover ours it does not, so this keeps the pace.
    std::this_thread::sleep_until(now + std::chrono::microseconds(900'000 / Screen::Instance().FrameRate()));
  }
}

void Engine::NotifyPause(bool sleeps) {
  _parts->IsAsleep = sleeps;
}
// An ad may open or end while the device sleeps. The game wakes when neither keeps it asleep.
void Engine::TellPause() {
  Services& parts = *_parts->All;
  const bool sleeps = _parts->IsAsleep || parts.AdMediationPart->CoversGame();
  if (sleeps == _parts->IsPaused) return;
  _parts->IsPaused = sleeps;
  if (sleeps) parts.InputPart.CancelAll();
  parts.AudioPart.Sleep(sleeps);
  Paused(sleeps);
  if (sleeps) parts.PreferencesPart.Save();
}

void Engine::PostToMain(std::function<void()> call) {
  const std::lock_guard lock(_parts->PostedMutex);
  _parts->Posted.push_back(std::move(call));
}
void Engine::RunPosted() {
  std::vector<std::function<void()>> calls;
  {
    const std::lock_guard lock(_parts->PostedMutex);
    calls.swap(_parts->Posted);
  }
  for (const auto& call : calls) Guarded("call from a worker", call);
}
}  // namespace engine
