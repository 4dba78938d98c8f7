#include "publisher/OsmirClient.h"

#include "foundation/texts/TextParts.h"
#include "publisher/HelvixIdentity.h"
#include "publisher/HttpLog.h"

namespace game {
namespace {
Assignment NotFound(const std::string& experiment) {
  return {.Experiment = experiment,
          .Error = {{OsmirClient::SdkErrorCodeNotFound, "Experiment '" + experiment + "' is not found."}}};
}
Assignment Failed(const std::string& experiment, const std::string& reason) {
  return {.Experiment = experiment, .Error = {{OsmirClient::SdkErrorCodeUnknown, reason}}};
}

std::optional<Assignment::Problem> ReadError(const ServerJson& error) {
  if (error.IsMissing()) return {};
  return Assignment::Problem{error["code"].Text(), error["message"].Text()};
}
Assignment Read(const std::string& experiment, const PublisherClient::Answer& answer) {
  constexpr int good = 200;
  if (answer.Status != good)
    return Failed(experiment, "Invalid HTTP response code : " + HttpLog::NameOfStatus(answer.Status));
  if (answer.Body.empty()) return Failed(experiment, "Response body is null");
  const ServerJson json = ServerJson::Parse(answer.Body);
  if (json.IsMissing()) return Failed(experiment, "Cannot deserialize the Osmir response.");
  if (auto error = ReadError(json["error"])) return {.Experiment = experiment, .Error = std::move(error)};
  for (const ServerJson& one : json["data"].Elements())
    if (one["experiment"].Text() == experiment)
      return {experiment, one["variant"].Text(), one["variables"], ReadError(one["error"])};
  return NotFound(experiment);
}
}  // namespace

std::string OsmirClient::RequestBody(const std::string& experiment, const Payload& parameters,
                                     PublisherEnvironment environment) const {
  constexpr const char* environments[] = {"development", "staging", "production"};
  const HelvixIdentity& identity = *_identities.Identity();
  const int64_t player = identity.PlayerId();
  Payload body = Payload()
                     .Add("appId", _client.GameId())
                     .Add("assignments", std::vector{Payload().Add("experiment", experiment)})
                     .Add("attributes", parameters)
                     .Add("clientId", _client.ClientId())
                     .Add("environment", environments[size_t(environment)])
                     .Add("playerId", player)
                     .Add("userId", player)
                     .Add("hxid", player);
  if (identity.NetworkId > 0) body.Add("snId", identity.NetworkId);
  return body.Text();
}

Routine OsmirClient::GetAssignment(std::string experiment, Payload parameters,
                                   std::optional<PublisherEnvironment> environment,
                                   StepwiseResult<Assignment> assignment) {
  if (WithoutBlanks(experiment).empty()) co_return assignment.SetResult(NotFound(experiment));
  while (!_identities.IsReady() && !_identities.IsStopped()) co_await NextFrame();
  if (!_identities.Identity())
    co_return assignment.SetResult(Failed(experiment, "Helvix Identity is not available. The SDK might have stopped."));
  if (!_identities.IsReady()) co_return assignment.SetResult(Failed(experiment, "The service token is expired."));
  const std::string body = RequestBody(experiment, parameters, environment.value_or(_settings.RemoteConfigEnvironment));
  const StepwiseResult<PublisherClient::Answer> answer;
  co_await _client.Send("POST", "optimize/v3/assignments", body, 0, answer);
  assignment.SetResult(Read(experiment, answer.Result()));
}
}  // namespace game
