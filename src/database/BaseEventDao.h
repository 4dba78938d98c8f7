#pragma once
#include "database/DataScopes.h"
#include "database/StoredJson.h"
#include "database/TimedDao.h"
#include "foundation/logging/LogManager.h"

namespace game {
// What the player has seen of an event. Only this device knows it.
enum class IndicatorState { NotShown, Seen, Shown };
// Whether the server knows of the last change.
enum class SyncState { Synced, NeedSync };

// One event as the server defines it.
struct BaseEventEntity {
  int Id = 0;
  int64_t StartTime = 0, FinishTime = 0;
  int Version = 0;
  IndicatorState SeenState{};
  StoredJson Data{};

  // Compares what the server has defined, which is all but SeenState.
  bool Equals(const BaseEventEntity& other) const {
    return Id == other.Id && StartTime == other.StartTime && FinishTime == other.FinishTime &&
           Version == other.Version && Data == other.Data;
  }
  static const TableOf<BaseEventEntity> Table;
};

// The columns that all events have.
template <class E>
std::vector<Column<E>> EventColumns() {
  return {{"id", &E::Id, GivenKey}, {"start_time", &E::StartTime}, {"finish_time", &E::FinishTime},
          {"version", &E::Version}, {"seen_state", &E::SeenState}, {"event_data", &E::Data}};
}

// The table of an event in earlier versions of the game, with those columns whose names have changed.
struct OldEventTable {
  const char* Name = nullptr;
  const char *FinishTime = "finish_time", *Data = "event_data";
};

// The events of one type, whatever their rows have beside the common columns.
class IEventDao {
 public:
  virtual ~IEventDao() = default;
  virtual int EventType() const = 0;
  virtual std::shared_ptr<BaseEventEntity> GetActiveBaseEntry() = 0;
};

// The table of one type of event. Each is made by one line in EventDaos.h.
template <class E = BaseEventEntity>
class BaseEventDao : public TimedDao<E>, public IEventDao {
 public:
  using typename TimedDao<E>::Row, typename TimedDao<E>::Rows;

  BaseEventDao(int eventType, const char* table, OldEventTable old = {})
      : TimedDao<E>(table), _eventType(eventType), _old(old) {}
  int EventType() const override { return _eventType; }
  std::shared_ptr<BaseEventEntity> GetActiveBaseEntry() override { return this->GetActiveEntry(); }

  // Stores the server's events. Those that are known already keep their SeenState.
  void InsertOrUpdateEntitiesWithoutSeenState(const Rows& events) {
    this->Write([&] {
      for (const Row& event : events) InsertOrUpdateEntityWithoutSeenState(event);
    });
  }
  void InsertOrUpdateEntityWithoutSeenState(const Row& event) {
    const Row known = this->FindByPrimaryKey(event->Id);
    event->SeenState = known ? known->SeenState : IndicatorState::NotShown;
    this->UpdateEntity(event);
  }
  void SetEventIndicatorState(int eventId, IndicatorState state) {
    const Row event = this->FindByPrimaryKey(eventId);
    if (!event)
      return LogManager::LogError(LogTag::Database, "Entity not found in {0} with id: {1} to set indicator state",
                                  this->TableName(), eventId);
    event->SeenState = state;
    this->UpdateEntity(event);
  }

 protected:
  void Opened() override {
    if (_old.Name) TakeOver(this->Database(), _old, this->TableName());
  }

 private:
  const int _eventType;
  const OldEventTable _old;
};

// Moves the ten newest events out of an old table, if there still is one.
void TakeOver(DatabaseService& database, const OldEventTable& old, const std::string& table);
}  // namespace game
