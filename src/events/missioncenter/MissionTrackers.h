#pragma once
#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"

namespace game {
// Hears of all that missions count, in levels and elsewhere, and tells the mission center.
class MissionTrackers final : public Service<MissionTrackers, ServiceScopeType::ApplicationScope> {
 public:
  MissionTrackers();

 private:
  void ListenToLevel();

  std::vector<Subscription> _subscriptions;
  Subscription _levelWon;
};
}  // namespace game
