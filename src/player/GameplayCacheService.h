#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// What players keep from level to level and risk in each: it waits here while they play, since the stored value is
// taken away at the start and only a won level brings it back. Outlives a login, which changes whose data is open.
class GameplayCacheService final : public Service<GameplayCacheService, ServiceScopeType::ApplicationScope> {
 public:
  int WinStreak = 0;
  // PENDING(levels): the values of the events and of the super ball, as one record that the save of a level holds
};
}  // namespace game
