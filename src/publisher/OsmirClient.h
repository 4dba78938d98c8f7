#pragma once
#include "analytics/Payload.h"
#include "publisher/PublisherClient.h"

namespace game {
// The variant of an experiment that a player gets.
struct Assignment {
  struct Problem {
    std::string Code, Message;
  };

  std::string Experiment, Variant{};
  ServerJson Variables = ServerJson::Parse("{}");
  std::optional<Problem> Error{};  // why nothing is assigned
};

// Asks the publisher's experiment service which variants this player gets.
class OsmirClient : public RoutineOwner {
 public:
  // Codes of the service itself come as they are.
  static constexpr auto SdkErrorCodeNotFound = "SDK_ERROR_EXPERIMENT_NOT_FOUND",
                        SdkErrorCodeUnknown = "SDK_ERROR_UNKNOWN";

  OsmirClient(PublisherClient& client, const PublisherSettings& settings, const HelvixIdentityStore& identities)
      : _client(client), _settings(settings), _identities(identities) {}
  // The service may choose by the parameters. Without an environment that of the settings counts. Waits until it is
  // known who plays, and always ends with an assignment.
  Routine GetAssignment(std::string experiment, Payload parameters, std::optional<PublisherEnvironment> environment,
                        StepwiseResult<Assignment> assignment);

 private:
  std::string RequestBody(const std::string& experiment, const Payload& parameters,
                          PublisherEnvironment environment) const;

  PublisherClient& _client;
  const PublisherSettings& _settings;
  const HelvixIdentityStore& _identities;
};
}  // namespace game
