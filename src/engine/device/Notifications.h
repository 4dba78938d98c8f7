#pragma once
#include <string>

#include "engine/core/Clock.h"

namespace engine {
// What the system tells the player while the game sleeps.
class Notifications : public Single<Notifications> {
 public:
  virtual ~Notifications() = default;

  enum class Permission { NotDetermined, Denied, Authorized };
  virtual Permission State() const = 0;
  // Shows the system's own question, which appears only once.
  virtual void RequestPermission() = 0;
  // The address for push messages to this phone; empty unless the player allows any. Whoever knows it can write to him.
  virtual std::string PushToken() const = 0;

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
  virtual void Schedule(Notification notification) = 0;
  // These two cancel only what the player has not been shown yet.
  virtual void CancelCategory(const std::string& id) = 0;
  virtual void CancelAll() = 0;
  // Removes those that the player has been shown.
  virtual void ClearDelivered() = 0;
};
}  // namespace engine
