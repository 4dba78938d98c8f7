#pragma once
#include <vector>

#include "levels/data/ItemTypeParserUtil.h"
#include "levels/data/LevelPair.h"

namespace game {
class IRandom;

// A level as its rules see it: a heap of which the upper things can be reached, goals, and a tray of seven. What
// physics would do is reduced to one rule: take a thing away, and the next one below slides into view.
class Heap {
 public:
  struct Kind {
    double Room;  // how much of the board one thing covers
    int Goal = 0;
    int Reachable = 0, InTray = 0;
  };
  static constexpr int TrayCells = 7, MatchSize = 3;

  // Lays the level out as the game does. `chance` is the generator that has picked the items of the level's groups.
  Heap(const LevelPair& level, const ItemTypeTable& items, IRandom& chance);

  const std::vector<Kind>& Kinds() const { return _kinds; }
  int FreeCells() const { return TrayCells - _trayCount; }

  // Taps one thing of this kind that can be reached.
  void Take(int kind);
  bool IsWon() const { return _openGoals == 0; }
  bool IsTrayFull() const { return _trayCount == TrayCells; }

 private:
  void Uncover();

  std::vector<Kind> _kinds;
  std::vector<int> _hidden;  // kinds, the deepest first
  double _room;              // how much of the board no thing covers yet
  int _trayCount = 0, _openGoals = 0;
};
}  // namespace game
