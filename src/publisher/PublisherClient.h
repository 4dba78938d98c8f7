#pragma once
#include <array>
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
  // The services' address in each PublisherEnvironment, their id for this game, and their name for this kind of kit.
  struct Place {
    std::array<std::string, 3> Addresses;
    std::string GameId, Flavour;
  };
  PublisherClient(Place place, const PublisherSettings& settings, const HelvixIdentityStore& identities,
                  const AppLoadIds& loads)
      : _place(std::move(place)), _settings(settings), _identities(identities), _loads(loads) {}
  const std::string& GameId() const { return _place.GameId; }
  const std::string& Flavour() const { return _place.Flavour; }
  // The kind of device that this one is for the services.
  int ClientId() const;

  struct Answer {
    int Status = 0;  // 0 without an answer
    std::string Body;
  };
  // Waits for a connection, and tries again a few times if the line or the server fails. The answer comes in any case.
  // With a `timeout` of 0, that of WebRequest counts.
  Routine Send(std::string method, std::string path, std::string body, double timeout, StepwiseResult<Answer> answer);

 private:
  WebHeaders HeadersFor(const std::string& path, bool hasBody) const;

  const Place _place;
  const PublisherSettings& _settings;
  const HelvixIdentityStore& _identities;
  const AppLoadIds& _loads;
};
}  // namespace game
