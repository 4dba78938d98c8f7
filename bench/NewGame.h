#pragma once
#include <time.h>

#include "bench/Folder.h"
#include "engine/Engine.h"
#include "engine/desk/Desk.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/scopes/ScopeManager.h"
#include "shop/catalogue/ShopDataService.h"
#include "social/account/ConsentUtils.h"
#include "startup/scenes/SceneManager.h"

// The whole game of a new player, whose first scene is open.
class NewGame {
  const Folder _folder;
  const game::ScopeManager _scopes;
  const double _frameTime;

 public:
  engine::Engine Engine{{.Headless = true, .Data = _folder.Path, .Content = {CONTENT_MADE, CONTENT_SOURCES}}};

  explicit NewGame(double frameTime) : _frameTime(frameTime) {
    engine::Desk::Instance().SetPrices(game::ShopDataService::GetDefaultPrice);
    game::ConsentUtils::OnConsentAccepted();
    game::KeyPrefsUtils::DidAcceptVppa.Set(true);
    engine::Scene::Instance().Open("Scenes/Startup");
    RunUntil([] { return game::ScopeManager::Instance().IsScopeActive(game::ServiceScopeType::UserDataScope); });
    RunUntil([] { return !game::SceneManager::Instance().SceneChangeInProgress(); });
  }
  void RunUntil(auto&& condition) {
    while (!condition()) Engine.Frame(_frameTime);
  }
};

// How many seconds this thread has worked, so that a busy machine disturbs little.
inline double WorkTime() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}
