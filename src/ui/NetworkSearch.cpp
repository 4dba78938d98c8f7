/*
 * Repeats a connection test in a routine, with pauses in between, while the component is enabled.
 * Losing focus stops the routine; gaining it tests at once and begins a new routine if that fails.
 * If the view comes back soon after a find, the next search starts at a later step of the pauses.
 */
#include "ui/NetworkSearch.h"

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/GrowingPause.h"
#include "foundation/logging/LogManager.h"

namespace game {
COMPONENT(NetworkSearch);

void NetworkSearch::Initialize(LogTag tag, std::function<bool()> tryToConnect) {
  _tag = tag;
  _tryToConnect = std::move(tryToConnect);
}
void NetworkSearch::Enabled() {
  constexpr double soon = 60;
  // The first time the difference is infinite, so the count starts at 0.
  _findsInVain = Clock::Instance().RealTime() - _lastFind < soon ? _findsInVain + 1 : 0;
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool focusIn) {
    if (focusIn) return SearchNow();
    _search.Stop();
  }});
  _search = Start(Search());
}
void NetworkSearch::Disabled() {
  _focusChanged = {};
  _search.Stop();
}
void NetworkSearch::SearchNow() {
  _search.Stop();
  if (!TryToConnect()) _search = Start(Search());
}

// Gives up after ten tries without a server. When the player comes back, the search starts anew.
Routine NetworkSearch::Search() {
  constexpr double first = 5, longest = 80, longestWithoutServer = 20;
  double total = 0;
  for (int tries = 0; tries < 10; ++tries) {
    // After two finds in vain, the first pause is already that of step 2, and the limit is 80
    // seconds instead of 20.
    const double wait = GrowingPause(first, _findsInVain + tries, _findsInVain > 0 ? longest : longestWithoutServer);
    co_await Seconds(float(wait));
    total += wait;
    if (!TryToConnect()) continue;
    LogManager::LogInfo(_tag, "Network available after {:.0f} seconds.", total);
    co_return;
  }
}
bool NetworkSearch::TryToConnect() {
  LogManager::LogInfo(_tag, "Checking network availability.");
  // Without a function the try counts as failed.
  if (!_tryToConnect || !_tryToConnect()) return false;
  _lastFind = Clock::Instance().RealTime();
  return true;
}
}  // namespace game
