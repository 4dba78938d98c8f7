#pragma once
#include <functional>
#include <limits>

#include "foundation/logging/LogTag.h"
#include "system/FocusService.h"

namespace game {
// Looks for the server while its view says that there is no connection: less and less often, and at once when the
// player comes back to the game or opens the page.
class NetworkSearch final : public Component {
 public:
  // `tryToConnect` asks the server again if it can be reached, and returns whether it could.
  void Initialize(LogTag tag, std::function<bool()> tryToConnect);
  void Enabled() override;
  void Disabled() override;
  void SearchNow();

 private:
  Routine Search();
  bool TryToConnect();

  LogTag _tag{};
  std::function<bool()> _tryToConnect;
  RoutineHandle _search;
  // A server may be found and still fail, and then the view soon comes back.
  int _findsInVain = 0;
  double _lastFind = -std::numeric_limits<double>::infinity();  // in real seconds
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
