#include "Heap.h"

#include <LevelData.pb.h>

#include <algorithm>

#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "gameplay/board/LevelService.h"

namespace game {
namespace {
// How much of the board things can cover, without the gaps between round ones, and how much a thing of each size
// covers.
constexpr double OpenRoom = 58, SmallRoom = 0.9, MediumRoom = 1.35, LargeRoom = 1.95;
// While a heap falls, small things sink by this share of its height, and chance lifts each thing by up to a layer.
constexpr double Sinking = 0.12, Mixing = 1.5;

double RoomOf(const ItemCsvData& item) {
  const std::string& size = item.Tags.back();
  return size == "small" ? SmallRoom : size == "large" ? LargeRoom : MediumRoom;
}
}  // namespace

Heap::Heap(const LevelPair& level, const ItemTypeTable& items, IRandom& chance) : _room(OpenRoom) {
  const int number = level.Base.no();
  const auto layout = LevelService::LayOut(level.Base, level.Variant, number, number > 1, chance);
  std::vector<int> ids;
  const auto kindOf = [&](int itemType) {
    const size_t kind = size_t(std::ranges::find(ids, itemType) - ids.begin());
    if (kind == ids.size()) {
      ids.push_back(itemType);
      _kinds.push_back({RoomOf(items.GetByKey(itemType))});
    }
    return kind;
  };
  for (const auto& goal : level.Variant.goals()) _kinds[kindOf(goal.itemtype())].Goal += goal.count();
  _openGoals = level.Variant.goals_size();

  double top = 0;
  for (const auto& item : layout.Items) top = std::max(top, double(item.Position.y));
  std::vector<std::pair<double, int>> heights;
  for (const auto& item : layout.Items) {
    const size_t kind = kindOf(item.ItemType);
    const double sinking = Sinking * top * (MediumRoom - _kinds[kind].Room);
    heights.emplace_back(item.Position.y + Mixing * chance.NextDouble() - sinking, int(kind));
  }
  std::ranges::sort(heights);
  for (const auto& [height, kind] : heights) _hidden.push_back(kind);
  Uncover();
}

void Heap::Uncover() {
  for (; !_hidden.empty() && _room > 0; _hidden.pop_back()) {
    Kind& kind = _kinds[size_t(_hidden.back())];
    _room -= kind.Room;
    ++kind.Reachable;
  }
}

void Heap::Take(int index) {
  Kind& kind = _kinds[size_t(index)];
  --kind.Reachable;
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
