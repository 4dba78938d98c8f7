#include "modes/rescue/pile/RescueItemSpawnerService.h"

#include <RescueLevel/RescueLevelData.pb.h>

#include <cmath>
#include <glm/geometric.hpp>

#include "engine/physics/Physics.h"
#include "engine/physics2d/Physics2D.h"
#include "foundation/helpers/ShuffleUtils.h"
#include "levels/data/RandomService.h"
#include "modes/rescue/pile/RescueGameplayPoolingService.h"
#include "modes/rescue/pile/RescueLayers.h"
#include "modes/rescue/pile/RescueLevelItem.h"
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"

namespace game {
namespace {
using Entry = RescueLevelItemSpawner::Entry;

constexpr uint32_t PlacementSeedOffset = 7919;

RescueLevelGenerationRandomService& Chance() {
  return RescueLevelGenerationRandomService::Instance();
}
// Chooses a random way for the item to lie.
Entry Seeded(const RescueLevelItemData& data, bool spins) {
  Entry entry{data};
  entry.AngleIndex = Chance().Random(0, data.AngleCount());
  if (spins) entry.SpinStep = Chance().Random(0, RescueLevelItemData::SpinSteps);
  return entry;
}

// An endless sequence of rocks, each kind as often as its weight says.
class Rocks final : public RescueLevelItemSpawner {
 public:
  Rocks(const RescueSpawnerData& data, const RescueLevelSpawnConfig& rules, std::vector<RescueRockTypeWeight> types,
        int seed)
      : RescueLevelItemSpawner(data, rules, {RescueGameplayPoolingService::RockPath, 50, 10, 0}, seed),
        _types(std::move(types)) {}

 private:
  const Entry* Peek() override {
    if (!_next && !_types.empty()) {
      const float roll = Chance().Random(0.f, RescueRockTypeWeight::TotalWeight(_types));
      _next = Seeded(_types[size_t(RescueRockTypeWeight::PickIndex(_types, roll))].Data, false);
    }
    return _next ? &*_next : nullptr;
  }
  void Consume() override { _next.reset(); }

  const std::vector<RescueRockTypeWeight> _types;
  std::optional<Entry> _next;
};
}  // namespace

// All things that the level throws in, in a random order.
class RescueItemSpawnerService::Items final : public RescueLevelItemSpawner {
 public:
  Items(const RescueSpawnerData& data, const RescueLevelSpawnConfig& rules, const std::vector<RescueSpawnCount>& counts,
        int seed)
      : RescueLevelItemSpawner(data, rules, {RescueGameplayPoolingService::MatchItemPath, 240, 40, 180.58f}, seed) {
    std::vector<const RescueLevelItemData*> all;
    for (const auto& [item, count] : counts) all.insert(all.end(), size_t(count), &item);
    Chance().Shuffle(all);
    for (const RescueLevelItemData* item : all) _entries.push_back(Seeded(*item, true));
  }
  float Progress() const { return _entries.empty() ? 1 : float(_cursor) / float(_entries.size()); }

 private:
  const Entry* Peek() override { return _cursor < _entries.size() ? &_entries[_cursor] : nullptr; }
  void Consume() override { ++_cursor; }

  std::vector<Entry> _entries;
  size_t _cursor = 0;
};

RescueLevelItemSpawner::RescueLevelItemSpawner(const RescueSpawnerData& data, const RescueLevelSpawnConfig& rules,
                                               const Throw& throwing, int seed)
    : _data(data),
      _retryInterval(std::max(rules.SpawnRetryInterval, 0.f)),
      _retryForce(std::max(rules.SpawnRetryForce, 0.f)),
      _throw(throwing),
      _placement(int(uint32_t(seed) + PlacementSeedOffset)),
      _box(data, RescueLevelLayoutBuilder::Instance().LayoutRoot()) {}

Vec2 RescueLevelItemSpawner::Direction() const {
  const float angle = glm::radians(_throw.Angle);
  return {std::cos(angle), std::sin(angle)};
}

float RescueLevelItemSpawner::SpawnWithinSize(float area) {
  constexpr float smallest = 0.01f;  // rocks never end, and a downloaded one may have no area
  float total = 0;
  while (const Entry* next = Peek()) {
    const float size = std::max(next->Data.AngleArea(next->AngleIndex), smallest);
    if (total + size > area) break;
    total += size;
    _pending.push_back(*next);
    Consume();
  }
  return total;
}

void RescueLevelItemSpawner::PhysicsTick() {
  ThrowStuckItemsAgain();
  if (_pending.empty()) return;
  _timer += Physics::StepTime;
  if (_timer < _data.SpawnInterval) return;
  const Entry& next = _pending.front();
  const auto place =
      _box.TryGetFreeSpot(next.Data.AngleRadius(next.AngleIndex), _data.SpawnRandomPlacement, _placement);
  if (!place) return;  // the next step tries again
  _timer = 0;
  ThrowNext(next, *place);
  _pending.pop_front();
}

void RescueLevelItemSpawner::ThrowNext(const Entry& entry, Vec2 place) {
  auto& item = static_cast<RescueLevelItem&>(RescueGameplayPoolingService::Instance().Spawn(
      _throw.Template, &RescueLevelLayoutBuilder::Instance().LayoutRoot()));
  item.Object().SetPosition({place, 0});
  item.Initialize(entry.Data, entry.AngleIndex, entry.SpinStep);
  item.BeginThrow(_throw.Mass);
  item.Body().AddForce(Direction() * (_throw.Force / Physics::StepTime));
  _thrown.push_back(
      {&item, item.InstanceId(), glm::dot(place, Direction()), Clock::Instance().GameTime() + _retryInterval});
}

// Pushes again what has stuck in the box.
void RescueLevelItemSpawner::ThrowStuckItemsAgain() {
  std::erase_if(_thrown, [](const Thrown& thrown) {
    return !thrown.Item || thrown.Item->InstanceId() != thrown.InstanceId || !thrown.Item->IsThrown();
  });
  const double now = Clock::Instance().GameTime();
  for (Thrown& thrown : _thrown) {
    if (now < thrown.NextCheck) continue;
    const float reach = glm::dot(Vec2(thrown.Item->Object().Position()), Direction());
    if (reach <= thrown.Reach) thrown.Item->Body().AddForce(Direction() * (_retryForce / Physics::StepTime));
    thrown.Reach = reach;
    thrown.NextCheck = now + _retryInterval;
  }
}

void RescueItemSpawnerService::Initialize(const RescueLevelSpawnConfig& rules, const RescueLevelData& level) {
  _level = &level;
  _tolerance = rules.SpawnAreaTolerance;
  const auto& catalog = RescueMatchItemCatalog::Instance();
  const int seed = level.levelstartseed();
  if (!rules.ItemSpawners.empty())
    _itemSpawner = std::make_shared<Items>(
        rules.ItemSpawners[0], rules, catalog.ResolveItems(level, RescueMatchItemCatalog::Entries::ItemsToSpawn), seed);
  if (!rules.RockSpawners.empty())
    _rockSpawner = std::make_shared<Rocks>(rules.RockSpawners[0], rules, catalog.ResolveRockTypes(level), seed);
}
void RescueItemSpawnerService::Clear() {
  _itemSpawner = nullptr;
  _rockSpawner = nullptr;
}
float RescueItemSpawnerService::Progress() const {
  return _itemSpawner ? _itemSpawner->Progress() : 1;
}

void RescueItemSpawnerService::OnMatchCompleted(const std::vector<RescueLevelMatchItem*>& matched) {
  if (!_level) return;
  float area = std::exchange(_chargedWallArea, _wallConsumedArea) - _wallConsumedArea;
  for (const RescueLevelMatchItem* item : matched) area += item->Area();
  const float rocks = RescueLevelDataUtils::GetRockShareAt(_level->itemgenerationrules(), Progress());
  _pendingItemSize += (1 - rocks) * area;
  _pendingRockSize += rocks * area;
  if (_itemSpawner) _pendingItemSize -= _itemSpawner->SpawnWithinSize(_pendingItemSize + (1 - rocks) * _tolerance);
  if (_rockSpawner) _pendingRockSize -= _rockSpawner->SpawnWithinSize(_pendingRockSize + rocks * _tolerance);
}

void RescueItemSpawnerService::PhysicsTick() {
  if (!Physics2D::Instance().IsSimulating()) return;  // pushes would add up until the pile wakes
  if (_itemSpawner) _itemSpawner->PhysicsTick();
  if (_rockSpawner) _rockSpawner->PhysicsTick();
}
}  // namespace game
