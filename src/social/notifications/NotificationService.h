#pragma once
#include <cstdint>

#include "foundation/containers/Listed.h"
#include "foundation/data/NotificationTemplates.h"
#include "foundation/scopes/Service.h"
#include "system/FocusService.h"

namespace game {
// What a feature tells the player while the game sleeps. Each lists its own notifications in its source file:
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

// Reminds the player of the game, by notifications that are scheduled when it goes to sleep and cancelled when it
// wakes.
class NotificationService final : public Service<NotificationService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();

  // The player is asked once, at the first start.
  static bool DidRequestAuthorizationBefore();
  static void RequestAuthorization();
  // The player's own switch.
  static void AllowNotifications(bool allow);

  // Schedules a notification in `interval` seconds, if the player wants any. Between midnight and nine in the morning
  // it is put off until the morning, or left out.
  static void TrySetNotification(int64_t interval, NotificationIdentifier identifier);

 private:
  FocusService::FocusSubscription _focus;
};
}  // namespace game
