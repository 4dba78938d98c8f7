// The board of the space trip, played by somebody who pulls now more and now less: how often the ball falls into each
// field, how often it hits bumpers, and what a shot brings. Nothing is measured by time here; it says whether the board
// is fair and fun after a change of it. Of 100,000 shots 27.9 % fell into x1, 33.6 % into x2, 32.1 % into x3 and 6.5 %
// into x10; none was given up. On average a shot had 4.6 hits and took 2.8 s; 12 % of them won the jackpot.
//   bench-spacetrip [SHOTS] [SEED] [FOLDER]    saves pictures of the first shots to the folder
#include <cstdio>
#include <cstdlib>
#include <map>

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "events/spacetrip/board/Slingshot.h"
#include "events/spacetrip/board/SpaceTripDataManager.h"
#include "events/spacetrip/board/SpaceTripGameController.h"
#include "foundation/scopes/ScopeManager.h"
#include "system/AudioService.h"
#include "system/CameraService.h"

using namespace game;

namespace {
struct Statistics final : SpaceTripSimulationDataManager {
  void SetTotalProgressAndClaimSteps(const SpaceTripShot& shot) override {
    ++Landed;
    ++Fields[shot.BucketMultiplier];
    Hits += shot.BumperHitCount;
    Jackpots += shot.BumperHitCount >= SpaceTripConfig::JackpotHitCount;
    Empty += shot.BumperHitCount == 0;
    Score += shot.Score;
    Seconds += double(shot.DurationInSeconds);
  }
  int Landed = 0, Jackpots = 0, Empty = 0;
  long Hits = 0, Score = 0;
  double Seconds = 0;
  std::map<int, int> Fields;
};
}  // namespace

int main(int count, char** arguments) {
  const int shots = count > 1 ? std::atoi(arguments[1]) : 1000, seed = count > 2 ? std::atoi(arguments[2]) : 1;
  const std::string folder = count > 3 ? arguments[3] : "";
  engine::Log::SetConsole(false);
  engine::Engine engine({.Headless = true,
                         .Data = std::filesystem::temp_directory_path() / fmt::format("gearloom-bench-trip{}", seed),
                         .Content = {CONTENT_MADE, CONTENT_SOURCES}});
  ScopeManager scopes;
  for (const auto scope : {ServiceScopeType::GeneralApplicationScope, ServiceScopeType::ApplicationScope,
                           ServiceScopeType::MainSceneScope})
    scopes.CreateScope(scope);
  engine::Scene::Instance().Root().Add<AudioService>();
  auto& camera = SceneObject::Create("Camera", &SceneObject::Create("Pivot")).Add<engine::Camera>();
  camera.Object().SetLocalPosition({0, 0, -100});
  CameraService::Instance().CalculateCameraSize();
  for (int i = 0; i < seed * 1000; ++i) engine::Random::Instance().Int(0, 2);

  SceneObject& dialog = Instantiate("SpaceTrip/SpaceTripGameDialog");
  auto& board = *dialog.GetInTree<SpaceTripGameController>();
  Statistics statistics;
  board.Initialize(statistics);
  const double frame = folder.empty() ? 0.04 : 1 / 60.0;
  for (int shot = 0, picture = 0; shot < shots; ++shot) {
    for (int i = 0; i < 30; ++i) engine.Frame(frame);
    board.ShootBall(engine::Random::Instance().Float(0.5f, Slingshot::MaxPullAmount));
    for (int i = 0; board.IsPlaying(); ++i) {
      engine.Frame(frame);
      if (!folder.empty() && i % 12 == 0 && picture < 48)
        engine::Drawing::Instance().SavePicture(fmt::format("{}/shot-{:03}.png", folder, picture++));
    }
  }
  const double all = statistics.Landed;
  std::printf("%d shots, %d were given up\n", shots, shots - statistics.Landed);
  for (const auto& [multiplier, times] : statistics.Fields)
    std::printf("x%-3d %6d  %5.1f %%\n", multiplier, times, 100 * times / all);
  std::printf("%.2f hits, %.1f points and %.1f s for a shot; %.2f %% jackpots, %.1f %% without a hit\n",
              double(statistics.Hits) / all, double(statistics.Score) / all, statistics.Seconds / all,
              100 * statistics.Jackpots / all, 100 * statistics.Empty / all);
  scopes.OnQuit();
}
