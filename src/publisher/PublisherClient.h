#pragma once
#include <string>

#include "engine/web/WebClient.h"
#include "foundation/tasks/StepwiseResult.h"
#include "publisher/PublisherSettings.h"

namespace game {
class AppLoadIds;
class HelvixIdentityStore;

// The one door to the publisher's web services.
class PublisherClient : public RoutineOwner {
 public:
  // Where they are, as which game they know this one, and what they call this kind of kit.
  struct Place {
    std::string Address, GameId, Flavour;
  };
  PublisherClient(Place place, const PublisherSettings& settings, const HelvixIdentityStore& identities,
                  const AppLoadIds& loads)
      : _place(std::move(place)), _settings(settings), _identities(identities), _loads(loads) {}
  const std::string& GameId() const { return _place.GameId; }
  const std::string& Flavour() const { return _place.Flavour; }

  struct Answer {
    int Status = 0;  // 0 where nobody has answered
    std::string Body;
  };
  // Waits for a connection, and tries again a few times where the line or the server fails. The answer comes in any
  // case. A time-out of 0 leaves it to the device.
  Routine Send(std::string method, std::string path, std::string body, double timeout, StepwiseResult<Answer> answer);

 private:
  WebHeaders HeadersFor(const std::string& path, bool hasBody) const;

  const Place _place;
  const PublisherSettings& _settings;
  const HelvixIdentityStore& _identities;
  const AppLoadIds& _loads;
};
}  // namespace game
