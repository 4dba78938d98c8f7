#pragma once
#include <deque>
#include <memory>
#include <vector>

#include "foundation/scopes/Service.h"
#include "levels/data/LevelMessages.h"
#include "modes/rescue/pile/RescueMatchItemCatalog.h"
#include "modes/rescue/pile/RescueSpawnerBox.h"

namespace game {
class RescueLevelItem;
class RescueLevelMatchItem;

// Throws entries of a sequence onto the board, one after another.
class RescueLevelItemSpawner {
 public:
  struct Entry {
    RescueLevelItemData Data;
    int AngleIndex = 0, SpinStep = 0;
  };
  virtual ~RescueLevelItemSpawner() = default;
  // Lines up the next entries that take no more than this area together. Returns how much they take.
  float SpawnWithinSize(float area);
  // Call this with each step of physics.
  void PhysicsTick();

 protected:
  struct Throw {
    const char* Template;
    float Force, Mass;
    float Angle;  // degrees
  };
  RescueLevelItemSpawner(const RescueSpawnerData& data, const RescueLevelSpawnConfig& rules, const Throw& throwing,
                         int seed);
  // Null when there is none left.
  virtual const Entry* Peek() = 0;
  virtual void Consume() = 0;

 private:
  struct Thrown {
    Ref<RescueLevelItem> Item;
    uint64_t InstanceId;
    float Reach;  // how far it had come when it was looked at last
    double NextCheck;
  };
  void ThrowNext(const Entry& entry, Vec2 place);
  void ThrowStuckItemsAgain();
  Vec2 Direction() const;

  const RescueSpawnerData _data;
  const float _retryInterval, _retryForce;
  const Throw _throw;
  TarvoXorShiftRandom _placement;
  RescueSpawnerBox _box;
  std::deque<Entry> _pending;
  std::vector<Thrown> _thrown;
  float _timer = 0;
};

// Keeps the pile of a rescue level as large as it was: for what is matched, new things and rocks are thrown in, less
// what the wall has swept meanwhile.
class RescueItemSpawnerService final
    : public Service<RescueItemSpawnerService, ServiceScopeType::RescueLevelSessionScope> {
 public:
  // Throws nothing if the layout has no spawners.
  void Initialize(const RescueLevelSpawnConfig& rules, const RescueLevelData& level);
  void OnMatchCompleted(const std::vector<RescueLevelMatchItem*>& matched);
  // Call this with each step of physics while the level is played.
  void PhysicsTick();
  // Nothing more is thrown.
  void Clear();

  // How much the wall has swept since the level began.
  void ReportWallConsumedArea(float area) { _wallConsumedArea = std::max(area, 0.f); }
  // How much of all things has been lined up, from 0 to 1.
  float Progress() const;

 private:
  class Items;
  std::shared_ptr<Items> _itemSpawner;
  std::shared_ptr<RescueLevelItemSpawner> _rockSpawner;
  const RescueLevelData* _level = nullptr;
  float _tolerance = 0;
  float _pendingItemSize = 0, _pendingRockSize = 0;  // below 0 after too much was thrown; the next throw is smaller
  float _wallConsumedArea = 0, _chargedWallArea = 0;
};
}  // namespace game
