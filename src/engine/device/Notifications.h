#pragma once
#include <string>
#include <vector>

#include "engine/core/Clock.h"

namespace engine {
// What the system tells the player while the game sleeps. A desktop tells him nothing: it allows everything, and
// remembers what a phone would show, so that tests can check it.
class Notifications : public Single<Notifications> {
 public:
  enum class Permission { NotDetermined, Denied, Authorized };
  Permission State() const { return _state; }
  void SetState(Permission state) { _state = state; }
  // Shows the system's own question, which appears only once.
  void RequestPermission();
  // The address for push messages to this phone; empty unless the player allows any. Whoever knows it can write to him.
  std::string PushToken() const;

  // The player can silence each category in the system's settings.
  struct Category {
    std::string Id{}, Name{}, Description{};
  };
  struct Notification {
    int Id = 0;
    Category Kind{};
    std::string Title{}, Text{};
    Clock::Utc Time{};
  };
  // Takes the place of an earlier one with the same id.
  void Schedule(Notification notification);
  void CancelCategory(const std::string& id);
  void CancelAll();
  // Removes those that the player has been shown.
  void ClearDelivered();
  // In the order in which they were scheduled.
  const std::vector<Notification>& All() const { return _all; }

 private:
  Permission _state = Permission::Authorized;
  std::vector<Notification> _all;
};
}  // namespace engine
