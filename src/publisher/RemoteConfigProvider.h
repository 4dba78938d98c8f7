#pragma once
#include "publisher/OsmirClient.h"

namespace game {
// Asks the publisher's experiment service how the kit shall work for this player: once in a run, since the answer does
// not change. The last good one is kept for the next start.
class RemoteConfigProvider : public RoutineOwner {
 public:
  explicit RemoteConfigProvider(OsmirClient& experiments) : _experiments(experiments) {}
  // Nothing if there is none yet.
  static std::optional<ServerJson> GetCachedConfig();
  // Nothing if the service fails.
  Routine GetRemoteConfig(StepwiseResult<std::optional<ServerJson>> config);

 private:
  OsmirClient& _experiments;
};
}  // namespace game
