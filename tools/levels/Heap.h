#pragma once
#include <vector>

#include "levels/data/ItemTypeParserUtil.h"
#include "levels/data/LevelMessages.h"

namespace game {
// A level as its rules see it: a heap of which the upper things can be reached, goals, and a tray of seven. What
// physics would do is reduced to one rule: take a thing away, and the next one below slides into view.
class Heap {
 public:
  struct Kind {
    double Room;  // of the board that one of them covers
    int Goal = 0;
    int Reachable = 0, InTray = 0;
  };
  static constexpr int TrayCells = 7, MatchSize = 3;

  // The level's groups must have become items.
  Heap(const LevelData& level, const ItemTypeTable& items, int seed);

  const std::vector<Kind>& Kinds() const { return _kinds; }
  int ReachableCount() const { return _reachableCount; }
  int FreeCells() const { return TrayCells - _trayCount; }
  int ItemCount() const { return _itemCount; }

  // Taps one thing of this kind that can be reached.
  void Take(int kind);
  bool IsWon() const { return _openGoals == 0; }
  bool IsTrayFull() const { return _trayCount == TrayCells; }

 private:
  void Uncover();

  std::vector<Kind> _kinds;
  std::vector<int> _hidden;  // kinds, the deepest first
  double _room;              // of the board that shows nothing yet
  int _reachableCount = 0, _trayCount = 0, _openGoals = 0, _itemCount = 0;
};
}  // namespace game
