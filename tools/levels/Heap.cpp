#include "Heap.h"

#include <LevelData.pb.h>

#include <algorithm>

#include "foundation/helpers/TarvoXorShiftRandom.h"

namespace game {
namespace {
// What lies open on the board, with the gaps between round things taken off, and what a thing of each size covers.
constexpr double OpenRoom = 58, SmallRoom = 0.9, MediumRoom = 1.35, LargeRoom = 1.95;
// In a heap that is shaken small things sink, by this share of its height.
constexpr double Sinking = 0.12;

double RoomOf(const ItemCsvData& item) {
  const std::string& size = item.Tags.back();
  return size == "small" ? SmallRoom : size == "large" ? LargeRoom : MediumRoom;
}
}  // namespace

Heap::Heap(const LevelData& level, const ItemTypeTable& items, int seed) : _room(OpenRoom) {
  TarvoXorShiftRandom random(seed);
  std::vector<std::pair<double, int>> heights;
  std::vector<int> ids;
  const auto add = [&](const LevelItemData& entry, int goal) {
    size_t kind = size_t(std::find(ids.begin(), ids.end(), entry.itemtype()) - ids.begin());
    if (kind == ids.size()) {
      ids.push_back(entry.itemtype());
      _kinds.push_back({RoomOf(items.GetByKey(entry.itemtype()))});
    }
    _kinds[kind].Goal += goal;
    for (int i = 0; i < entry.count(); ++i)
      heights.emplace_back(random.NextDouble() + Sinking * (_kinds[kind].Room - MediumRoom), int(kind));
  };
  for (const auto& goal : level.goals()) add(goal, goal.count());
  for (const auto& entry : level.board()) add(entry, 0);
  _openGoals = level.goals_size();
  _itemCount = int(heights.size());
  std::sort(heights.begin(), heights.end());
  for (const auto& [height, kind] : heights) _hidden.push_back(kind);
  Uncover();
}

void Heap::Uncover() {
  for (; !_hidden.empty() && _room > 0; _hidden.pop_back()) {
    Kind& kind = _kinds[size_t(_hidden.back())];
    _room -= kind.Room;
    ++kind.Reachable;
    ++_reachableCount;
  }
}

void Heap::Take(int index) {
  Kind& kind = _kinds[size_t(index)];
  --kind.Reachable;
  --_reachableCount;
  _room += kind.Room;
  if (kind.Goal > 0 && --kind.Goal == 0) --_openGoals;
  ++_trayCount;
  if (++kind.InTray == MatchSize) {
    kind.InTray = 0;
    _trayCount -= MatchSize;
  }
  Uncover();
}
}  // namespace game
