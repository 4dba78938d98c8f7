/*
 * Turns the data of a level into places and rotations for its items, and starts the tasks that
 * make them. LayOut builds a list of places in layers, sets the highest apart for event items and
 * hands the others to the entries of the level; CreateLevel then makes the items and waits for the
 * results. All randomness comes from one generator, so each draw shifts those after it.
 * CreateBoosters uses the same layers, but starts them just above the present heap.
 */
#include "gameplay/board/LevelService.h"

#include <algorithm>
#include <limits>
#include <numeric>

#include "LevelBaseData.pb.h"
#include "LevelData.pb.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/board/GameplayDistanceCalculator.h"
#include "gameplay/items/EventItem.h"
#include "gameplay/items/ItemService.h"
#include "gameplay/tutorials/GameplayTutorialService.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelDataService.h"
#include "levels/data/RandomService.h"
#include "player/InventoryService.h"

namespace game {
namespace {
// Layers start at 1.25 and rise by 1.5 up to the height of the board; further layers share that
// height.
constexpr float GridYStart = 1.25f, GridYIncrease = 1.5f, HighestLayer = GameplayBoardService::Y;
constexpr float Margin = 0.25f, GridX = GameplayBoardService::X - Margin, GridZ = GameplayBoardService::Z - Margin;
constexpr int FullColumns = 5, FullRows = 6, FullLayer = FullColumns * FullRows;
// A place stays within 0.3 to 0.7 of its cell, so neighbours in a row are at least 0.6 of a cell
// apart.
constexpr float Jitter = 0.2f;            // of a cell's size, to either side
constexpr float CheckerboardStep = 0.4f;  // neighbours hang at different heights
constexpr int EventItemExtraSpace = 20, FirstLevelWithEventItems = 15;

using Positions = LevelService::Positions;

IRandom& Chance() {
  return LevelGenerationRandomService::Instance().Generator();
}

void AddLayer(Positions& positions, int columns, int rows, float height, IRandom& chance) {
  const float width = GridX / float(columns), depth = GridZ / float(rows);
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      // Two draws for each place, x before z, row by row. Another order would change every heap
      // that a seed gives.
      const float jitterX = chance.Next(-Jitter, Jitter), jitterZ = chance.Next(-Jitter, Jitter);
      positions.push_back({(float(column) + 0.5f + jitterX) * width - GridX / 2,
                           height + ((row + column) % 2 == 0 ? -CheckerboardStep : CheckerboardStep),
                           (float(row) + 0.5f + jitterZ) * depth - GridZ / 2});
    }
}

// At least that many places, the lowest layer first.
Positions CreateRandomPositionsList(int itemCount, float initialY, IRandom& chance) {
  // For 65 items this makes two full layers of 30, at 1.25 and 2.75 when starting at 1.25, and a
  // last one of 2 by 3 for the remaining 5: 66 places in all.
  Positions positions;
  float height = initialY;
  int left = itemCount;
  for (; left >= FullLayer; left -= FullLayer) {
    AddLayer(positions, FullColumns, FullRows, height, chance);
    height = std::min(height + GridYIncrease, HighestLayer);
  }
  if (left <= 0) return positions;
  // The squarest layer with room for the rest.
  int columns = 0, rows = 0, best = std::numeric_limits<int>::max();
  // At most 29 are left here, and 5 columns by 6 rows hold them, so a fit is always found. On a
  // tie the smaller number of columns wins: 5 items get 2 by 3, not 3 by 2.
  for (int x = 1; x <= FullColumns; ++x) {
    const int z = (left + x - 1) / x;
    if (z > FullRows || std::abs(x - z) >= best) continue;
    best = std::abs(x - z);
    columns = x;
    rows = z;
  }
  AddLayer(positions, columns, rows, height, chance);
  return positions;
}

// The list must not be empty. Erasing keeps the order of the others, so taking the first each time
// fills the heap from below. A random pick costs one more draw.
Vec3 ConsumePosition(Positions& positions, bool isAtRandom, IRandom& chance) {
  const auto place = positions.begin() + (isAtRandom ? chance.Next(0, int(positions.size())) : 0);
  const Vec3 position = *place;
  positions.erase(place);
  return position;
}
Quat RandomRotation(IRandom& chance) {
  // Drawn into named variables because the order in which arguments of a call are evaluated is not
  // fixed. LayOut relies on exactly three draws here.
  const float x = chance.Next(0.f, 1.f), y = chance.Next(0.f, 1.f), z = chance.Next(0.f, 1.f);
  return FromEuler(Vec3(x, y, z) * 360.f);
}
}  // namespace

void LevelService::CreateItem(int itemType, Positions& positions, bool useRandom) {
  // Leaves before a place is used up or a number is drawn.
  if (itemType == ItemTypeService::NoneItemIndex) return;
  const Vec3 position = ConsumePosition(positions, useRandom, Chance());
  ItemService::Instance().CreateNonMatchItem(itemType, position, RandomRotation(Chance()));
}

LevelService::Layout LevelService::LayOut(const LevelBaseData& base, const LevelData& level, int levelOfPlayer,
                                          bool isAtRandom, IRandom& chance) {
  std::vector<int> slots(base.goalmaxsizes().begin(), base.goalmaxsizes().end());
  slots.insert(slots.end(), base.boardmaxsizes().begin(), base.boardmaxsizes().end());
  std::vector<const LevelItemData*> entries;
  for (const LevelItemData& goal : level.goals()) entries.push_back(&goal);
  for (const LevelItemData& item : level.board()) entries.push_back(&item);
  // Slots and entries are paired by index, goals first. Surplus slots are cut off; missing ones
  // become 0 and are raised to the entry's count below.
  slots.resize(entries.size());

  for (size_t k = 0; k < slots.size(); ++k)
    if (slots[k] < entries[k]->count()) {
      LogManager::LogError(LogTag::Level,
                           "There are not enough spaces for item in level variant than level base! {0} - {1}",
                           entries[k]->count(), slots[k]);
      slots[k] = entries[k]->count();
    }
  const int space = std::accumulate(slots.begin(), slots.end(), 0);

  const int extra = levelOfPlayer >= FirstLevelWithEventItems ? EventItemExtraSpace : 0;
  Positions positions = CreateRandomPositionsList(space + extra, GridYStart, chance);
  Layout layout;
  // Taken from the end, where the highest places are, and before any item chooses, so that a
  // random pick cannot use them up.
  layout.Extra.assign(positions.end() - extra, positions.end());
  positions.resize(positions.size() - size_t(extra));
  for (size_t k = 0; k < slots.size(); ++k) {
    const int itemType = entries[k]->itemtype();
    for (int i = 0; i < slots[k]; ++i) {
      // With 5 slots and a count of 3, the last two slots still use up places. An empty entry
      // within its count uses neither a place nor a draw.
      if (i < entries[k]->count() && itemType == ItemTypeService::NoneItemIndex) continue;
      const Vec3 position = ConsumePosition(positions, isAtRandom, chance);
      if (i < entries[k]->count())
        layout.Items.push_back({itemType, position, RandomRotation(chance)});
      else  // draws as many random numbers as an item would, so that the others keep their places
        chance.Shift(3);
    }
  }
  return layout;
}

Routine LevelService::CreateLevel(const LevelBaseData* baseData, const LevelData* levelData, bool createEventItems,
                                  StepwiseResult<bool> successResult) {
  const bool useRandom = GameplayTutorialService::ShouldUseRandomOnItemGeneration();
  Layout layout = LayOut(*baseData, *levelData, InventoryService::Instance().CurrentLevel(), useRandom, Chance());

  std::vector<StepwiseResult<Ref<BaseItem>>> results;
  for (const HangingItem& item : layout.Items) {
    const auto result = results.emplace_back();
    ScopeManager::Instance().CreateTask(
        ServiceScopeType::LevelSessionScope,
        ItemService::Instance().CreateItemTask(item.ItemType, item.Position, item.Rotation, result),
        {.Result = result});
  }
  // Stops when the extra places run out: 25 event items get only 20. Below level 15 there are
  // none, so no event item is made.
  if (createEventItems)
    for (const EventItem& item : Listed<EventItem>::All())
      for (int count = item.Count(); count > 0 && !layout.Extra.empty(); --count)
        CreateItem(item.ItemType, layout.Extra, useRandom);

  // All tasks were started before the first wait. If one item fails, the routine ends and leaves
  // `successResult` unset.
  for (const auto& result : results) {
    co_await Answered(result);
    if (!result.Result()) co_return;
  }
  successResult.SetResult(true);
}

void LevelService::CreateBoosters(int lightningCount, int clockCount) {
  // The lowest layer hangs 2 above the safe position, which itself lies in front of the heap's
  // top.
  const float height = GameplayBoardService::Instance().DistanceCalculator().GetSafePosition().y + 2;
  Positions positions = CreateRandomPositionsList(lightningCount + clockCount, height, Chance());
  for (int i = 0; i < lightningCount; ++i) CreateItem(ItemTypeService::LightningBoosterItemIndex, positions, true);
  for (int i = 0; i < clockCount; ++i) CreateItem(ItemTypeService::ClockBoosterItemIndex, positions, true);
}
}  // namespace game
