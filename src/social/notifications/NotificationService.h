#pragma once
#include <cstdint>

#include "foundation/containers/Listed.h"
#include "foundation/data/NotificationTemplates.h"
#include "foundation/scopes/Service.h"
#include "system/FocusService.h"

namespace game {
// What a feature has to tell while the game sleeps. It lists its own in its own source file:
//   static const Listed<SleepNotifications> Day{{SleepNotifications::Place::SpaceTrip, [] { ... }}};
struct SleepNotifications {
  // Room between the lines lets two people work on two features.
  enum class Place {
    JetpackRide,

    SpaceTrip,

    Collection,
  };
  Place At;
  void (*Set)();  // calls TrySetNotification
};

// Reminds the player of the game. Whenever the game goes to sleep, it schedules what there will be to tell, and takes
// all of it back when the player returns.
class NotificationService final : public Service<NotificationService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();

  // The player is asked once, at the first start.
  static bool DidRequestAuthorizationBefore();
  static void RequestAuthorization();
  // The player's own switch.
  static void AllowNotifications(bool allow);

  // That many seconds from now, where the player wants to be told. Nothing comes between midnight and nine in the
  // morning: it waits until then, or is left out.
  static void TrySetNotification(int64_t interval, NotificationIdentifier identifier);

 private:
  FocusService::FocusSubscription _focus;
};
}  // namespace game
