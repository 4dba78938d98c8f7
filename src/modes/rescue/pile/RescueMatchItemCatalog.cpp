/*
 * Loads the looks of things and rocks, and turns the entries of a level into data that can be
 * placed. LoadContent has to end before the two Resolve methods are used, since they look types up
 * in the maps it fills. What fails to load gets no entry in these maps and is then left out of the
 * results. The results hold copies, so a caller can change them without touching the catalog.
 */
#include "modes/rescue/pile/RescueMatchItemCatalog.h"

#include <RescueLevel/RescueLevelData.pb.h>

#include <numeric>
#include <set>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/FieldReaders.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/items/MatchItemData.h"
#include "levels/data/ItemTypeService.h"
#include "levels/packs/ItemPackAssetManagementService.h"

namespace game {
namespace {
constexpr int MatchSize = 3;

// The kinds of rocks: the file RescueCommon/Rocks. Each is drawn as one of the things in content/Items.
struct RockTable : Record {
  struct Rock : Record {
    int Id = 0;
    std::string Item;
    RescueMovementSoundType MovementSound{};
    FIELDS(Record, Id, Item, MovementSound)
  };
  std::vector<Rock> Rocks;
  FIELDS(Record, Rocks)
};

// A look without angles counts as missing: the layout later draws an index among the angles and
// needs at least one.
std::shared_ptr<const RescueMatchItemData> ReadLook(const std::string& name) {
  auto look = ReadRecordFile<RescueMatchItemData>("Rescue/Looks/" + name);
  return look && !look->Angles.empty() ? look : nullptr;
}
}  // namespace

float RescueRockTypeWeight::TotalWeight(const std::vector<RescueRockTypeWeight>& entries) {
  return std::accumulate(entries.begin(), entries.end(), 0.f,
                         [](float sum, const RescueRockTypeWeight& entry) { return sum + entry.Weight; });
}
int RescueRockTypeWeight::PickIndex(const std::vector<RescueRockTypeWeight>& entries, float roll) {
  float sum = 0;
  for (size_t i = 0; i < entries.size(); ++i)
    if ((sum += entries[i].Weight) > roll) return int(i);
  // Reached when the roll equals the total, or when rounding leaves the sum a little short of it.
  return int(entries.size()) - 1;
}

Routine RescueMatchItemCatalog::LoadContent(const RescueLevelData* level) {
  // A set, because a type may stand in both lists and should be loaded once.
  std::set<int> types;
  for (const auto* entries : {&level->items(), &level->itemstospawn()})
    for (const auto& entry : *entries) types.insert(entry.itemtype());
  // The whole table is read at once, so later levels find the rocks there. Things are loaded one
  // type at a time, and those that failed before are tried again.
  if (_rocks.empty() && level->rocktypes_size() > 0) LoadRocks();
  for (const int type : types)
    if (!_items.contains(type)) co_await LoadItem(type);
}

Routine RescueMatchItemCatalog::LoadItem(int type) {
  const auto& names = ItemTypeService::Instance();
  StepwiseResult<std::shared_ptr<MatchItemData>> data;
  // Things without a pack are loaded on the spot; the others are awaited from their pack.
  if (names.GetItemPackId(type).empty())
    data.SetResult(Resources::Instance().Load<MatchItemData>("ItemData/" + names.GetItemType(type, true)));
  else
    co_await ItemPackAssetManagementService::Instance().GetItemDataTask(type, data);
  const auto look = ReadLook(names.GetItemType(type, false));
  // Both halves are needed: the mesh comes from the item data, the angles from the look.
  if (data.Result() && look)
    _items[type] = {.ItemId = type, .MatchItemData = look, .RenderMesh = data.Result()->RenderMesh};
  else
    LogManager::LogError(LogTag::RescueLevel, "Rescue levels have no look for item type {}", type);
}

void RescueMatchItemCatalog::LoadRocks() {
  const auto table = ReadRecordFile<RockTable>("RescueCommon/Rocks");
  // _rocks stays empty, so the next LoadContent for a level with rocks tries the table again.
  if (!table) return LogManager::LogError(LogTag::RescueLevel, "The table of rocks is missing");
  for (const RockTable::Rock& rock : table->Rocks) {
    const auto data = Resources::Instance().Load<MatchItemData>("ItemData/" + rock.Item);
    const auto look = ReadLook(rock.Item);
    if (data && look)
      _rocks[rock.Id] = {.ItemId = rock.Id,
                         .MatchItemData = look,
                         .RenderMesh = data->RenderMesh,
                         .MovementSound = rock.MovementSound};
    else
      LogManager::LogError(LogTag::RescueLevel, "There is no rock called {}", rock.Item);
  }
}

std::vector<RescueSpawnCount> RescueMatchItemCatalog::ResolveItems(const RescueLevelData& level,
                                                                   Entries entries) const {
  std::vector<RescueSpawnCount> resolved;
  for (const auto& entry : entries == Entries::Items ? level.items() : level.itemstospawn()) {
    const auto known = _items.find(entry.itemtype());
    if (known == _items.end()) continue;  // LoadItem has logged it
    // Integer division cuts the count down to whole matches: 7 becomes 6, 2 becomes 0, and a count
    // below 0 becomes 0 as well. An entry of 0 stays in the result.
    const int count = std::max(entry.count() / MatchSize * MatchSize, 0);
    if (count != entry.count())
      LogManager::LogError(LogTag::RescueLevel,
                           "[RescueLayout] '{}' count {} isn't a multiple of the match size {}; placing {} so every "
                           "item can be matched.",
                           ItemTypeService::Instance().GetItemType(entry.itemtype(), false), entry.count(), MatchSize,
                           count);
    resolved.push_back({known->second, count});
  }
  return resolved;
}

std::vector<RescueRockTypeWeight> RescueMatchItemCatalog::ResolveRockTypes(const RescueLevelData& level) const {
  std::vector<RescueRockTypeWeight> resolved;
  for (const auto& entry : level.rocktypes()) {
    const auto known = _rocks.find(entry.rocktype());
    // Leaving out weights of 0 or less keeps the running sum in PickIndex rising from entry to
    // entry.
    if (known == _rocks.end() || entry.weight() <= 0) continue;
    // Copies the catalog's entry, so the scale set next applies to this result alone.
    resolved.push_back({known->second, float(entry.weight())});
    resolved.back().Data.ScaleMultiplier = entry.scale() > 0 ? entry.scale() : 1;  // files leave the usual size out
  }
  return resolved;
}
}  // namespace game
