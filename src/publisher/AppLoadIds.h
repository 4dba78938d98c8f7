#pragma once
#include <cstdint>
#include <optional>

#include "engine/core/Event.h"
#include "foundation/Namespace.h"

namespace game {
// Ids for the times in which the game is open: a cold one for each start of the process, and a warm one whenever it
// sleeps, wakes, gets the player's attention back or ends. They are random, negative and odd; the publisher's server
// uses the id less one.
class AppLoadIds : public Life {
 public:
  AppLoadIds();

  // The id to which current events belong.
  int64_t CurrentId() const { return _warmId ? _warmId : _coldId; }
  int64_t ServerLoadId() const { return ToServerLoadId(CurrentId()); }
  static int64_t ToServerLoadId(int64_t id);

  std::optional<int64_t> PreviousColdId() const { return _previousColdId; }  // of the last start
  int64_t ColdId() const { return _coldId; }
  int64_t ColdIdCounter() const { return _coldIdCounter; }  // all starts of this installation
  int64_t WarmId() const { return _warmId; }                // 0 before the first one
  int64_t WarmIdCounter() const { return _warmIdCounter; }
  // A new warm id, and why: "OnAppPaused", "OnAppResumed", "OnAppShutdown".
  Event<const char*> WarmIdChanged;
  // Called when the game ends.
  void End() { RefreshWarmId("OnAppShutdown"); }

 private:
  void RefreshWarmId(const char* reason);

  std::optional<int64_t> _previousColdId;
  int64_t _coldId, _coldIdCounter, _warmId = 0, _warmIdCounter = 0;
  enum { Foregrounded, Inactive, Backgrounded } _state = Foregrounded;  // inactive: seen, but without focus
  Subscription _paused, _focusChanged;
};
}  // namespace game
