#pragma once
#include <cstdint>
#include <optional>

#include "engine/core/Event.h"
#include "foundation/Namespace.h"

namespace game {
// Numbers that tell apart how the game was open: a cold one for each start of the process, and a warm one whenever it
// sleeps, wakes or ends. They are random, negative and odd; the publisher's server has one less.
class AppLoadIds : public Life {
 public:
  AppLoadIds();

  // What happens now belongs to this one.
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
  // The game ends.
  void End() { RefreshWarmId("OnAppShutdown"); }

 private:
  void RefreshWarmId(const char* reason);

  std::optional<int64_t> _previousColdId;
  int64_t _coldId, _coldIdCounter, _warmId = 0, _warmIdCounter = 0;
  Subscription _paused;
};
}  // namespace game
