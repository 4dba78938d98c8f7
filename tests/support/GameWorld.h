#pragma once
#include <initializer_list>

#include "database/DatabaseService.h"
#include "foundation/scopes/ScopeManager.h"
#include "tests/support/World.h"

// The engine with some scopes open: what a test of services needs. Scopes of data have an empty database. All close in
// the game's order when the test ends.
class GameWorld : public World {
 public:
  explicit GameWorld(std::initializer_list<game::ServiceScopeType> scopes,
                     std::map<std::string, std::string> files = {}, engine::EngineOptions options = {})
      : World(std::move(files), std::move(options)) {
    for (const auto scope : scopes) {
      Scopes.CreateScope(scope);
      if (scope == game::ServiceScopeType::GeneralDataScope) OpenDatabase(scope, "gd.lvl");
      if (scope == game::ServiceScopeType::UserDataScope) OpenDatabase(scope, "ud.lvl0");
    }
  }
  game::ScopeManager Scopes;

 private:
  void OpenDatabase(game::ServiceScopeType scope, const char* name) {
    Scopes.GetServiceScope(scope)->RegisterService(std::make_unique<game::DatabaseService>(Folder() / name));
  }
};
