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
constexpr float GridYStart = 1.25f, GridYIncrease = 1.5f, HighestLayer = GameplayBoardService::Y;
constexpr float Margin = 0.25f, GridX = GameplayBoardService::X - Margin, GridZ = GameplayBoardService::Z - Margin;
constexpr int FullColumns = 5, FullRows = 6, FullLayer = FullColumns * FullRows;
constexpr float Jitter = 0.2f;            // of a cell's size, to either side
constexpr float CheckerboardStep = 0.4f;  // neighbours hang at different heights
constexpr int EventItemExtraSpace = 20, FirstLevelWithEventItems = 15;

LevelGenerationRandomService& Chance() {
  return LevelGenerationRandomService::Instance();
}
}  // namespace

void LevelService::AddLayer(Positions& positions, int columns, int rows, float height) {
  const float width = GridX / float(columns), depth = GridZ / float(rows);
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      const float jitterX = Chance().Random(-Jitter, Jitter), jitterZ = Chance().Random(-Jitter, Jitter);
      positions.push_back({(float(column) + 0.5f + jitterX) * width - GridX / 2,
                           height + ((row + column) % 2 == 0 ? -CheckerboardStep : CheckerboardStep),
                           (float(row) + 0.5f + jitterZ) * depth - GridZ / 2});
    }
}

LevelService::Positions LevelService::CreateRandomPositionsList(int itemCount, float initialY) {
  Positions positions;
  float height = initialY;
  int left = itemCount;
  for (; left >= FullLayer; left -= FullLayer) {
    AddLayer(positions, FullColumns, FullRows, height);
    height = std::min(height + GridYIncrease, HighestLayer);
  }
  if (left <= 0) return positions;
  // The squarest layer with room for the rest.
  int columns = 0, rows = 0, best = std::numeric_limits<int>::max();
  for (int x = 1; x <= FullColumns; ++x) {
    const int z = (left + x - 1) / x;
    if (z > FullRows || std::abs(x - z) >= best) continue;
    best = std::abs(x - z);
    columns = x;
    rows = z;
  }
  AddLayer(positions, columns, rows, height);
  return positions;
}

Vec3 LevelService::ConsumePosition(Positions& positions, bool useRandom) {
  const auto place = positions.begin() + (useRandom ? Chance().Random(0, int(positions.size())) : 0);
  const Vec3 position = *place;
  positions.erase(place);
  return position;
}
Quat LevelService::RandomRotation() {
  return FromEuler(Chance().GetRandomVector() * 360.f);
}

void LevelService::CreateItem(int itemType, Positions& positions, bool useRandom) {
  if (itemType == ItemTypeService::NoneItemIndex) return;
  const Vec3 position = ConsumePosition(positions, useRandom);
  ItemService::Instance().CreateNonMatchItem(itemType, position, RandomRotation());
}

Routine LevelService::CreateLevel(const LevelBaseData* baseData, const LevelData* levelData, bool createEventItems,
                                  StepwiseResult<bool> successResult) {
  std::vector<int> slots(baseData->goalmaxsizes().begin(), baseData->goalmaxsizes().end());
  slots.insert(slots.end(), baseData->boardmaxsizes().begin(), baseData->boardmaxsizes().end());
  std::vector<const LevelItemData*> entries;
  for (const LevelItemData& goal : levelData->goals()) entries.push_back(&goal);
  for (const LevelItemData& item : levelData->board()) entries.push_back(&item);
  slots.resize(entries.size());

  for (size_t k = 0; k < slots.size(); ++k)
    if (slots[k] < entries[k]->count()) {
      LogManager::LogError(LogTag::Level,
                           "There are not enough spaces for item in level variant than level base! {0} - {1}",
                           entries[k]->count(), slots[k]);
      slots[k] = entries[k]->count();
    }
  const int space = std::accumulate(slots.begin(), slots.end(), 0);

  const int extra = InventoryService::Instance().CurrentLevel() >= FirstLevelWithEventItems ? EventItemExtraSpace : 0;
  Positions positions = CreateRandomPositionsList(space + extra, GridYStart);
  Positions eventPositions(positions.end() - extra, positions.end());
  positions.resize(positions.size() - size_t(extra));

  const bool useRandom = GameplayTutorialService::ShouldUseRandomOnItemGeneration();

  std::vector<StepwiseResult<Ref<BaseItem>>> results;
  for (size_t k = 0; k < slots.size(); ++k) {
    const int itemType = entries[k]->itemtype();
    for (int i = 0; i < slots[k]; ++i) {
      if (i < entries[k]->count() && itemType == ItemTypeService::NoneItemIndex) continue;
      const Vec3 position = ConsumePosition(positions, useRandom);
      if (i >= entries[k]->count()) {  // costs what a made item costs, so that the others keep their places
        Chance().ShiftRandom(3);
        continue;
      }
      const Quat rotation = RandomRotation();
      const auto result = results.emplace_back();
      ScopeManager::Instance().CreateTask(ServiceScopeType::LevelSessionScope,
                                          ItemService::Instance().CreateItemTask(itemType, position, rotation, result),
                                          {.Result = result});
    }
  }
  if (createEventItems)
    for (const EventItem& item : Listed<EventItem>::All())
      for (int count = item.Count(); count > 0 && !eventPositions.empty(); --count)
        CreateItem(item.ItemType, eventPositions, useRandom);

  for (const auto& result : results) {
    while (!result.IsCompleted()) co_await NextFrame();
    if (!result.Result()) co_return;
  }
  successResult.SetResult(true);
}

void LevelService::CreateBoosters(int lightningCount, int clockCount) {
  const float height = GameplayBoardService::Instance().DistanceCalculator().GetSafePosition().y + 2;
  Positions positions = CreateRandomPositionsList(lightningCount + clockCount, height);
  for (int i = 0; i < lightningCount; ++i) CreateItem(ItemTypeService::LightningBoosterItemIndex, positions, true);
  for (int i = 0; i < clockCount; ++i) CreateItem(ItemTypeService::ClockBoosterItemIndex, positions, true);
}
}  // namespace game
