#pragma once
#include "database/dao/UserPropertiesDao.h"
#include "foundation/scopes/Service.h"

namespace game {
// How many offers to go on, for time and for space on the tray, the player saw and did not buy since the last won
// level. An offer within the first seconds of a level does not count.
class EgoCountService final : public Service<EgoCountService, ServiceScopeType::ApplicationScope> {
 public:
  void TryIncreaseTimeEgoCount() { Change(OfTime(), 1, OnIncreaseTimeEgoCount); }
  void TryIncreaseSpaceEgoCount() { Change(OfSpace(), 1, OnIncreaseSpaceEgoCount); }
  void TryDecreaseTimeEgoCount() { Change(OfTime(), -1, OnDecreaseTimeEgoCount); }
  void TryDecreaseSpaceEgoCount() { Change(OfSpace(), -1, OnDecreaseSpaceEgoCount); }

  int TimeEgoCount() const { return OfTime()(); }
  int SpaceEgoCount() const { return OfSpace()(); }

  Event<> OnIncreaseTimeEgoCount, OnIncreaseSpaceEgoCount, OnDecreaseTimeEgoCount, OnDecreaseSpaceEgoCount;

 private:
  using Count = UserPropertiesDao::Property<int>;
  static const Count& OfTime() { return UserPropertiesDao::Instance().NonBoughtTimeEgoCountBeforeLevelWin; }
  static const Count& OfSpace() { return UserPropertiesDao::Instance().NonBoughtSpaceEgoCountBeforeLevelWin; }
  static void Change(const Count& count, int by, const Event<>& event);
};
}  // namespace game
