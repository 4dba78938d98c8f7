/*
 * Drives the engine in steps of a sixtieth of a second and saves pictures between them. Each wait
 * here goes through Frame, directly or by way of Run, so films go on and a closed game is noticed
 * during any of them.
 */
#include "app/demo/Demo.h"

#include <SuperBall/superBallState.pb.h>
#include <fmt/format.h>

#include <cstdio>

#include "app/Options.h"
#include "engine/drawing/Drawing.h"
#include "foundation/scopes/ScopeManager.h"
#include "startup/scenes/SceneManager.h"
#include "superball/SuperBallService.h"
#include "ui/dialogs/DialogService.h"

using namespace engine;

void Demo::Save(const std::string& name) const {
  if (_options.Pictures.empty()) return;
  const auto file = _options.Pictures / (name + ".png");
  // A picture that cannot be saved is left out, and its name is not printed.
  if (!Drawing::Instance().SavePicture(file)) return;
  std::printf("%s\n", file.c_str());
  constexpr double megabyte = 1 << 20;
  if (const auto& costs = Drawing::Instance().Costs; _options.Stats)
    std::printf("  %d draws, %lld triangles, %.1f MB of textures\n", costs.Draws, (long long)costs.Triangles,
                double(costs.TextureBytes) / megabyte);
}

void Demo::Frame() {
  _engine.Frame(FrameTime);
  // The exception leaves whatever wait is going on, so the loops that call Frame need no test of
  // their own.
  if (_engine.IsQuitting()) throw std::runtime_error("closed before the end");
  if (_frames < 0) return;
  constexpr int framesPerPicture = 4;
  const double time = _frames * FrameTime;
  // Every fourth of 60 frames makes 15 pictures a second. Frame 120 is at 2 seconds and becomes
  // film-002.00; the zeros in front let the files sort by time.
  if (time >= _options.FilmStart && time < _options.FilmEnd && _frames % framesPerPicture == 0)
    Save(fmt::format("film-{:06.2f}", time));
  ++_frames;
}

void Demo::Run(double seconds) {
  for (double time = 0; time < seconds; time += FrameTime) Frame();
}

void Demo::Picture(const std::string& what) {
  // One counter serves all names, so the files sort in the order of the tour: 007-home, 008-home,
  // 009-inbox.
  Save(fmt::format("{:03}-{}", ++_saved, what));
}

void Demo::Film(const std::string& what, double seconds, double every) {
  for (double time = 0; time < seconds; time += every) {
    Run(every);
    Picture(what);
  }
}

void Demo::TapThrough(const char* name, const std::function<bool()>& isOver) {
  constexpr double every = 0.3;
  // 18 pictures of 0.3 seconds put 5.4 seconds between two taps. After 599 pictures, about three
  // minutes, the loop ends even if isOver still says no.
  constexpr int untilTap = 18, longest = 600;
  for (int pictures = 1; !isOver() && pictures < longest; ++pictures) {
    Film(name, every, every);
    auto* dialog = game::DialogService::Instance().CurrentDialog();
    if (dialog && pictures % untilTap == 0) dialog->CloseByBackButton();
  }
}

void Demo::OpenGame() {
  Scene::Instance().Open("Scenes/Startup");
  while (!game::ScopeManager::Instance().IsScopeActive(game::ServiceScopeType::UserDataScope)) Frame();
}

void Demo::FinishSceneChange() {
  while (game::SceneManager::Instance().SceneChangeInProgress()) Frame();
}

void Demo::JoinSuperBall(int progress, bool isLessonDue) {
  game::pb::SuperBallState state;
  state.set_progress(progress);
  state.set_iswaitingfortutorial(isLessonDue);
  game::SuperBallService::Instance().OnMetaSyncNeeded(state, 1);  // whatever a server has said before
}
