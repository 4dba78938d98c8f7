#pragma once
#include "database/BaseEventDao.h"

// The events of each type as the server defines them. What the player has reached in them stands in the tables called
// "..._meta".
namespace game {
#define EVENT_DAO(Dao, ...)                                  \
  class Dao final : public InUserData<Dao, BaseEventDao<>> { \
   public:                                                   \
    Dao() : InDataScope(__VA_ARGS__) {}                      \
  };
// clang-format off
//        DAO                    type  table                    its old table
EVENT_DAO(DuckRaceEventDao,        2, "event_duck_race",       OldEventTable{"duck_race_event", "end_time", "data"})
EVENT_DAO(MarathonEventDao,        3, "event_marathon",        OldEventTable{"marathon_event"})
EVENT_DAO(HelmetRushEventDao,      4, "event_star_tournament", OldEventTable{"star_tournament_event"})
EVENT_DAO(TeamChestEventDao,       5, "event_team_chest",      OldEventTable{"team_chest_event"})
EVENT_DAO(SpaceTripEventDao,       9, "event_space_trip",      OldEventTable{"space_trip_event"})
EVENT_DAO(RiriDudaEventDao,       10, "event_star_race",       OldEventTable{"star_race_event"})
EVENT_DAO(TeamBattleEventDao,     11, "event_team_battle",     OldEventTable{"team_battle_event"})
EVENT_DAO(MissionCenterEventDao,  12, "event_mission_center")
EVENT_DAO(TreasureCaveEventDao,   13, "event_treasure_cave")
EVENT_DAO(ItemHuntEventDao,       15, "event_item_hunt")
// clang-format on
#undef EVENT_DAO

class JetpackRideEventDao final : public InUserData<JetpackRideEventDao, BaseEventDao<>> {
 public:
  JetpackRideEventDao() : InDataScope(8, "event_jetpack_ride", OldEventTable{"jetpack_event"}) {}
  // False in the first second of the event, unlike GetActiveEntry.
  bool IsEventActive(int eventId) {
    const Row event = FindByPrimaryKey(eventId);
    return event && event->StartTime < Now() && Now() < event->FinishTime;
  }
};

// A merge event also names the pictures and items that it downloads.
struct MergeEventEntity : BaseEventEntity {
  std::string DlcKey{};
  static const TableOf<MergeEventEntity> Table;
};
class MergeEventDao final : public InUserData<MergeEventDao, BaseEventDao<MergeEventEntity>> {
 public:
  MergeEventDao() : InDataScope(14, "event_merge") {}
};
}  // namespace game
