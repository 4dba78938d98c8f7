#include "ui/NetworkSearch.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"

namespace game {
COMPONENT(NetworkSearch);

void NetworkSearch::Initialize(LogTag tag, std::function<bool()> tryToConnect) {
  _tag = tag;
  _tryToConnect = std::move(tryToConnect);
}
void NetworkSearch::Enabled() {
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool focusIn) {
    _search.Stop();
    if (focusIn && !TryToConnect()) _search = Start(Search());
  }});
  _search = Start(Search());
}
void NetworkSearch::Disabled() {
  _focusChanged = {};
  _search.Stop();
}

// Gives up after ten tries. When the player comes back to the game, the search starts anew.
Routine NetworkSearch::Search() {
  float total = 0;
  for (const float wait : {5, 10, 20, 20, 20, 20, 20, 20, 20, 20}) {
    co_await Seconds(wait);
    total += wait;
    if (!TryToConnect()) continue;
    LogManager::LogInfo(_tag, "Network available after {} seconds.", total);
    co_return;
  }
}
bool NetworkSearch::TryToConnect() const {
  LogManager::LogInfo(_tag, "Checking network availability.");
  return _tryToConnect && _tryToConnect();
}
}  // namespace game
