#pragma once
#include <vector>

#include "Player.h"
#include "levels/data/ItemTags.h"
#include "levels/data/LevelPair.h"

namespace game {
class RealGame;

// What comes out when one level is played many times.
struct Trial {
  double Won, TrayFull;         // shares of the attempts
  std::vector<double> Seconds;  // of each win, the quickest first
  double Taps;                  // on average

  double MedianSeconds() const { return Seconds.empty() ? 0 : Seconds[Seconds.size() / 2]; }
};

class Tester {
 public:
  // Plays by the rules alone, or in the real game if there is one.
  explicit Tester(const ItemTypeTable& items, RealGame* game = nullptr)
      : _game(game), _items(items), _tags(items, [](auto&) { return true; }) {}
  // The attempts go through the layouts that the game gives to a player's tries. A duration of 0 means no limit. The
  // result is empty if a group of the level finds no items.
  Trial Play(const LevelPair& level, double duration, const Player& player, int attempts) const;
  static std::vector<int> LayoutsOf(const LevelData& variant);

 private:
  RealGame* const _game;
  const ItemTypeTable& _items;
  ItemTags _tags;
};
}  // namespace game
