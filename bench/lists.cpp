// A frame in which a finger drags a list of a thousand rows, beside one in which the list rests; with all that is
// prepared for drawing. "allocations" counts those of one frame; "quiet" is the part of the frames without any: only a
// text that is longer than any before it in its view asks for memory.
// The same for a team's chat of a thousand messages, with the home screen behind it: the finger should cost less than
// 0.1 ms. ChatOpens is the slowest frame while that chat opens, which should stay below 10 ms.
#include <benchmark/benchmark.h>
#include <time.h>

#include <cstdlib>
#include <new>

#include "bench/Folder.h"
#include "engine/Engine.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/View.h"
#include "engine/files/Files.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/scopes/ScopeManager.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "player/InventoryService.h"
#include "social/account/ConsentUtils.h"
#include "social/teams/SocialPage.h"
#include "social/teams/SocialService.h"
#include "startup/scenes/SceneManager.h"
#include "tools/live/GameServer.h"
#include "tools/live/Team.h"
#include "ui/scroll/PoolableScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

static long allocations = 0;
void* operator new(size_t size) {
  ++allocations;
  return std::malloc(size);
}
void operator delete(void* memory) noexcept {
  std::free(memory);
}
void operator delete(void* memory, size_t) noexcept {
  std::free(memory);
}

namespace {
using namespace game;

// `speed` is that of the finger, in units for each frame: with 0.3 it crosses the screen in a second.
void ShowList(benchmark::State& state, float speed) {
  Log::SetConsole(false);
  engine::Engine engine({.Headless = true,
                         .Data = std::filesystem::temp_directory_path() / "gearloom-bench-lists",
                         .Content = {CONTENT_MADE, CONTENT_SOURCES}});
  ScopeManager scopes;
  scopes.CreateScope(ServiceScopeType::ApplicationScope);
  auto& camera = SceneObject::Create("Camera").Add<Camera>();
  camera.Object().SetLocalPosition({0, 0, -100});
  camera.SetSize(9.75f);
  View view;

  SceneObject& page = Instantiate("Kit/Lists");
  engine.Frame(1.0 / 60);
  auto* list = page.Find("List")->Get<VerticalScrollableArea>();
  float finger = 0;
  const auto frame = [&] {
    if (speed * (list->IsElasticOnTop() ? 1 : list->IsElasticOnBottom() ? -1 : 0) > 0) speed = -speed;  // turns round
    if (speed != 0) list->Scroll({0, finger += speed});
    engine.Frame(1.0 / 60);
    view.Collect(camera);
  };
  list->OnTouchStarted({0, 0});
  for (int i = 0; i < 300; ++i) frame();
  const long before = allocations;
  int quiet = 0;
  for (auto _ : state) {
    const long last = allocations;
    frame();
    quiet += allocations == last;
  }
  state.counters["quiet"] = benchmark::Counter(quiet, benchmark::Counter::kAvgIterations);
  state.counters["allocations"] = benchmark::Counter(double(allocations - before), benchmark::Counter::kAvgIterations);
}
void ListAtRest(benchmark::State& state) {
  ShowList(state, 0);
}
void ListUnderFinger(benchmark::State& state) {
  ShowList(state, 0.3f);
}

// How many seconds this thread has worked. The chat's connection and its server have threads of their own.
double WorkTime() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}
// A player at home whose team has written a thousand messages.
class ChatGame {
 public:
  ChatGame() {
    Log::SetConsole(false);
    _server.Visit([](LiveWorld& world) {
      LiveTeam& teams = LiveTeam::In(world);
      pb::TeamMemberData player;
      player.set_userid(GameServer::FirstPlayer);
      player.set_nickname("Ada");
      teams.Join(LiveTeam::Sprockets, player);
      for (int i = 0; i < 1000; ++i)
        teams.Write(2000 + 10 * (i % 30),
                    fmt::format("Who has seen level {}? That took me {} tries, but it is lovely.", i, i % 17));
    });
    for (const auto& [path, text] : _server.Settings()) WriteFile(_folder.Path / "content" / path, text);
    _engine.emplace(engine::EngineOptions{.Headless = true,
                                          .Data = _folder.Path / "data",
                                          .Content = {_folder.Path / "content", CONTENT_MADE, CONTENT_SOURCES}});
    ConsentUtils::OnConsentAccepted();
    KeyPrefsUtils::DidAcceptVppa.Set(true);  // what is asked in the United States, where headless devices are
    Scene::Instance().Open("Scenes/Startup");
    RunUntil([] { return SceneManager::Find(); });
    const Subscription initialized =
        SceneManager::Instance().OnGameInitialized.Subscribe([] { InventoryService::Instance().SetCurrentLevel(24); });
    RunUntil([] {
      const auto& scenes = SceneManager::Instance();
      return scenes.ActiveScene() && scenes.ActiveScene()->IsInitialized() && !scenes.SceneChangeInProgress();
    });
    MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, false);
    RunUntil([] { return Rows().EntryCount() >= 1000; });
    for (int i = 0; i < 300; ++i) Frame();
  }
  void Frame() {
    _engine->Frame(1.0 / 60);
    _view.Collect(*Camera::Main());
  }
  template <class Condition>
  void RunUntil(Condition condition) {
    while (!condition()) Frame();
  }
  static SceneObject& List() { return *SocialPage::Find()->Object().Find("Content/TeamChatView/List"); }
  static PoolableScrollContent& Rows() { return *List().Find("Rows")->Get<PoolableScrollContent>(); }

 private:
  Folder _folder;
  GameServer _server;
  ScopeManager _scopes;
  std::optional<engine::Engine> _engine;
  View _view;
};

void ShowChat(benchmark::State& state, float speed) {
  ChatGame game;
  auto& list = *game.List().Get<VerticalScrollableArea>();
  float finger = 0;
  list.OnTouchStarted({0, 0});
  for (auto _ : state) {
    const double start = WorkTime();
    if (speed * (list.IsElasticOnTop() ? 1 : list.IsElasticOnBottom() ? -1 : 0) > 0) speed = -speed;
    if (speed != 0) list.Scroll({0, finger += speed});
    game.Frame();
    state.SetIterationTime(WorkTime() - start);
  }
}
void ChatAtRest(benchmark::State& state) {
  ShowChat(state, 0);
}
void ChatUnderFinger(benchmark::State& state) {
  ShowChat(state, 0.3f);
}
// The slowest frame from the moment in which the chat is opened until its last row is there.
void ChatOpens(benchmark::State& state) {
  ChatGame game;
  for (auto _ : state) {
    double slowest = 0;
    SocialPage::Find()->SetPageView(SocialPageViewType::Loading);
    game.Frame();
    SocialService::Instance().TryConnectToSocial();
    while (game.Rows().EntryCount() < 1000) {
      const double start = WorkTime();
      game.Frame();
      slowest = std::max(slowest, WorkTime() - start);
    }
    state.SetIterationTime(slowest);
  }
}
BENCHMARK(ChatAtRest)->Unit(benchmark::kMicrosecond)->UseManualTime();
BENCHMARK(ChatUnderFinger)->Unit(benchmark::kMicrosecond)->UseManualTime();
BENCHMARK(ChatOpens)->Unit(benchmark::kMillisecond)->UseManualTime();
BENCHMARK(ListAtRest)->Unit(benchmark::kMicrosecond);
BENCHMARK(ListUnderFinger)->Unit(benchmark::kMicrosecond);
}  // namespace
BENCHMARK_MAIN();
