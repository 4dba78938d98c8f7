#include <cstdio>
#include <cstdlib>

#include "app/BrowserLinks.h"
#include "app/EventList.h"
#include "app/LiveGame.h"
#include "app/Options.h"
#include "app/Stage.h"
#include "app/Stats.h"
#include "app/demo/HomeTour.h"
#include "app/demo/LevelDemo.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/desk/Desk.h"
#include "engine/device/Device.h"
#include "engine/drawing/Drawing.h"
#include "engine/web/WebClient.h"
#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/Logger.h"
#include "foundation/scopes/ScopeManager.h"
#include "shop/catalogue/ShopDataService.h"
#include "social/account/ConsentUtils.h"

using namespace engine;

static int EndWithoutPictures() {
  std::puts("Done; --pictures DIR shows it.");
  return EXIT_SUCCESS;
}

static int Play(Engine& engine, const Options& options, std::optional<Stage>& stage) {
  if (options.Home) {
    HomeTour(engine, options).Visit();
    return options.Headless && options.Pictures.empty() ? EndWithoutPictures() : EXIT_SUCCESS;
  }
  if (options.FirstLevel || !options.LevelFiles.empty()) {
    LevelDemo demo(engine, options);
    const bool isFine = options.FirstLevel ? demo.VisitLevels() : demo.VisitLevelFiles();
    if (!options.ShouldExitOnEnd && !options.Headless) engine.Run();
    return isFine ? EXIT_SUCCESS : EXIT_FAILURE;
  }
  if (!options.Rescue.empty()) {
    const bool isFine = LevelDemo(engine, options).PlayRescue();
    if (isFine && !options.Headless) engine.Run();
    return isFine ? EXIT_SUCCESS : EXIT_FAILURE;
  }
  if (options.Demo) return LevelDemo(engine, options).Play() ? EXIT_SUCCESS : EXIT_FAILURE;
  if (options.Show.empty())
    Scene::Instance().Open("Scenes/Startup");
  else
    stage.emplace().Show(options.Show);
  if (!options.Headless) {
    engine.Run();
    return EXIT_SUCCESS;
  }
  const int seconds = options.Show.empty() ? 4 : 1;  // until the first scene is open
  for (int frame = 0; frame < seconds * 60; ++frame) engine.Frame(1.0 / 60);
  if (options.Pictures.empty()) return EndWithoutPictures();
  const auto picture = options.Pictures / ((options.Show.empty() ? "Start" : options.Show) + ".png");
  if (!Drawing::Instance().SavePicture(picture)) return EXIT_FAILURE;
  std::printf("%s\n", picture.c_str());
  return EXIT_SUCCESS;
}

// An installed game has all content beside it. In a build, the folder of that name has only what tools made.
static std::vector<std::filesystem::path> ContentFolders() {
  const auto beside = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
  if (std::filesystem::exists(beside / "Protoforms")) return {beside};
  if (std::filesystem::exists(CONTENT_MADE) && std::filesystem::exists(CONTENT_SOURCES))
    return {CONTENT_MADE, CONTENT_SOURCES};
  throw std::runtime_error(fmt::format("the game's content is neither in {} nor where it was built", beside.string()));
}

static int Run(const Options& options) {
  std::vector<std::filesystem::path> content = ContentFolders();
  std::optional<LiveGame> live;
  if (options.Live) {
    for (const char* folder : {LIVE_ANSWERS, CONTENT_ONLINE})
      if (!std::filesystem::exists(folder))
        throw std::runtime_error(fmt::format("--live works only where the game was built, and {} is missing", folder));
    const auto& settings =
        options.Join.empty() ? live.emplace(!options.Headless, options.Without).Content() : options.Join;
    content = {settings, std::filesystem::path(CONTENT_ONLINE) / "game"};
  }

  const game::Logger logger(options.Data);
  const game::ScopeManager scopes;  // Engine::Quitting closes them, while all that services need is still there
  std::optional<Stage> stage;
  Engine engine({.Headless = options.Headless,
                 .Width = options.Width,
                 .Height = options.Height,
                 .Data = options.Data,
                 .Content = content});
  WebClient::Instance().SetAgent(fmt::format("{}/{} ({})", game::Constants::AppName(),
                                             game::Constants::GameVersion().ToString(),
                                             game::Constants::CurrentPlatform));
  Desk::Instance().SetPrices(game::ShopDataService::GetDefaultPrice);  // the store of a real phone has its own
  if (live) live->Begin();
  std::optional<BrowserLinks> links;
  if (options.Live) links.emplace(engine);
  if (options.Live && options.Headless)
    Clock::Instance().SetUtc(std::chrono::sys_seconds(std::chrono::seconds(std::time(nullptr))));  // as on the server
  if (!options.Language.empty()) {
    Device::Facts facts = Device::Instance().About();
    facts.Language = options.Language;
    Device::Instance().SetFacts(facts);
  }
  std::optional<Stats> stats;
  if (options.Stats) stats.emplace(!options.Headless);
  if ((options.Headless || options.IsDataFresh) && game::ConsentUtils::NeedConsent()) {  // there is nobody to ask
    game::ConsentUtils::OnConsentAccepted();
    game::KeyPrefsUtils::DidAcceptVppa.Set(true);
  }
  const int result = Play(engine, options, stage);
  if (options.Events) PrintEvents(engine);
  if (options.Events && live) {
    for (int frame = 0; frame < 60; ++frame) engine.Frame(1.0 / 60);  // so that the last events arrive
    live->PrintTrackedEvents();
  }
  return result;
}

int main(int count, char** words) {
  std::optional<Options> options;
  int result = EXIT_FAILURE;
  try {
    options = Options::Read({words + 1, words + count});
    if (!options) return EXIT_FAILURE;
    if (options->Help) return EXIT_SUCCESS;
    result = Run(*options);
  } catch (const NoDisplay& error) {
    std::fprintf(stderr, "gearloom: no window can be opened: %s\nTry --headless; --help tells more.\n", error.what());
  } catch (const std::exception& error) {
    std::fprintf(stderr, "gearloom: %s\n", error.what());
  }
  std::error_code ignored;
  if (options && options->IsDataFresh) std::filesystem::remove_all(options->Data, ignored);
  return result;
}
