#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// The player, and the one place that hears how levels begin and end: it counts, and tells everybody else in a fixed
// order.
class UserService final : public Service<UserService, ServiceScopeType::UserDataScope> {
 public:
  void OnLevelStart();
  // A level that was left in the middle goes on.
  void OnLevelResume();
  // `wonLevelTryCount` says how often it was tried before.
  void OnLevelWon(int starCount, int wonLevelTryCount);
  void OnLevelLost();
  Event<> OnLevelStarted;

  // How often the current level was begun.
  int TryCount() const;
  int WinStreak() const;

 private:
  int _winStreakBeforeLevel = 0;  // PENDING(levels): GameplayCacheService.WinStreak
};
}  // namespace game
