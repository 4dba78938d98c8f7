#pragma once
#include <cstdint>
#include <string_view>

#include "foundation/scopes/Service.h"
#include "protocol/Messages.h"

namespace card::protobuf::messages {
class RemoteConfigData;
}

namespace game {
// Takes over what each answer to a ping says about how the game shall behave: which rules hold in which countries, and
// which features are on for this player. All of it is stored, so that the last word holds until there is a new one;
// features ask KeyPrefsUtils and GeneralDao for it.
class RemoteConfigurationService final
    : public Service<RemoteConfigurationService, ServiceScopeType::ApplicationScope> {
 public:
  RemoteConfigurationService();
  void OnRemoteConfigurationReceived(const pb::RemoteConfigData& data);

  // "0" is off, "1" is on, and "2,0,35" is on for 35 of 100 players, chosen by their ids. Any other text leaves the
  // switch as it was.
  static bool IsOnFor(int64_t userId, std::string_view rule, bool wasOn);

 private:
  Subscription _pinged, _pingFailed;
};
}  // namespace game
