#pragma once
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"

namespace game {
// Downloads rescue levels that have changed since the game was shipped. Whenever the home screen opens, it asks the
// server about those that come soon, and so repeats what has failed.
class RescueLevelUpdateService final : public Service<RescueLevelUpdateService, ServiceScopeType::ApplicationScope> {
 public:
  void OnMainSceneInitialize();

 private:
  struct Update {
    std::string Name, Hash;  // of its file: MD5, in hexadecimal digits of either case
  };
  void Ask();
  Routine DownloadAll(std::vector<Update> updates);

  bool _isRequestInFlight = false;
  Task _downloading;
};
}  // namespace game
