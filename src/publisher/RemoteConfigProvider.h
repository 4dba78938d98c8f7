#pragma once
#include "publisher/PublisherClient.h"

namespace game {
// Asks the publisher's experiment service how the kit shall work for this player: once in a run, since the answer does
// not change. The last good one is kept for the next start.
class RemoteConfigProvider : public RoutineOwner {
 public:
  RemoteConfigProvider(PublisherClient& client, const HelvixIdentityStore& identities)
      : _client(client), _identities(identities) {}
  // Nothing if there is none yet.
  static std::optional<PublisherSettings> GetCachedConfig();
  // If the service fails, the result is the defaults, which let the kit work.
  Routine GetRemoteConfig(StepwiseResult<PublisherSettings> config);

 private:
  std::string RequestBody() const;
  PublisherClient& _client;
  const HelvixIdentityStore& _identities;
};
}  // namespace game
