#pragma once
#include <functional>

#include "foundation/logging/LogTag.h"
#include "system/FocusService.h"

namespace game {
// Looks for the server while its view says that there is no connection: less and less often, and at once when the
// player comes back to the game.
class NetworkSearch final : public Component {
 public:
  // `tryToConnect` asks the server again if it can be reached, and returns whether it could.
  void Initialize(LogTag tag, std::function<bool()> tryToConnect);
  void Enabled() override;
  void Disabled() override;

 private:
  Routine Search();
  bool TryToConnect() const;

  LogTag _tag{};
  std::function<bool()> _tryToConnect;
  RoutineHandle _search;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
