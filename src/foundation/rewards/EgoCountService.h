#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// How many offers to go on, for time and for space on the tray, the player saw and did not buy since the last won
// level. An offer within the first seconds of a level does not count.
class EgoCountService final : public Service<EgoCountService, ServiceScopeType::ApplicationScope> {
 public:
  void TryIncreaseTimeEgoCount() { Change(_timeCount, 1, OnIncreaseTimeEgoCount); }
  void TryIncreaseSpaceEgoCount() { Change(_spaceCount, 1, OnIncreaseSpaceEgoCount); }
  void TryDecreaseTimeEgoCount() { Change(_timeCount, -1, OnDecreaseTimeEgoCount); }
  void TryDecreaseSpaceEgoCount() { Change(_spaceCount, -1, OnDecreaseSpaceEgoCount); }
  void OnLevelWon() { _timeCount = _spaceCount = 0; }

  int TimeEgoCount() const { return _timeCount; }
  int SpaceEgoCount() const { return _spaceCount; }

  Event<> OnIncreaseTimeEgoCount, OnIncreaseSpaceEgoCount, OnDecreaseTimeEgoCount, OnDecreaseSpaceEgoCount;

 private:
  static void Change(int& count, int by, const Event<>& event);
  // PENDING(database): keep these in UserPropertiesDao, as "ub_time_ego_count" and "ub_space_ego_count"
  int _timeCount = 0, _spaceCount = 0;
};
}  // namespace game
