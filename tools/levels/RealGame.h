#pragma once
#include <filesystem>
#include <functional>
#include <memory>

#include "Player.h"

namespace engine {
class Engine;
}

namespace game {
class ItemTags;
class ScopeManager;

// The game itself, without a window, played by a finger that sees what a player sees: things hide each other, slide and
// take their time. Slower than the rules alone, and the last word on how hard a level is.
class RealGame {
 public:
  RealGame();
  ~RealGame();
  Attempt Play(const LevelPair& level, const ItemTags& tags, double duration, const Player& player, int layout,
               int seed);

 private:
  void RunUntil(const std::function<bool()>& condition);
  void Open(const LevelPair& level, const ItemTags& tags, double duration, int layout);

  const std::filesystem::path _data;
  const std::unique_ptr<ScopeManager> _scopes;
  std::unique_ptr<engine::Engine> _engine;
};
}  // namespace game
