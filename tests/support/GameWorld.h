#pragma once
#include <initializer_list>

#include "foundation/scopes/ScopeManager.h"
#include "tests/support/World.h"

// The engine with some scopes open: what a test of services needs. They close in the game's order when the test ends.
class GameWorld : public World {
 public:
  explicit GameWorld(std::initializer_list<game::ServiceScopeType> scopes,
                     std::map<std::string, std::string> files = {}, engine::EngineOptions options = {})
      : World(std::move(files), std::move(options)) {
    for (const auto scope : scopes) Scopes.CreateScope(scope);
  }
  game::ScopeManager Scopes;
};
