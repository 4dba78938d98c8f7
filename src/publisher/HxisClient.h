#pragma once
#include "publisher/HelvixIdentity.h"
#include "publisher/PublisherClient.h"

namespace game {
// Makes accounts at the publisher's identity service, and finds out whom it knows. If a call fails, it gives nothing
// and writes a line to the log.
class HxisClient : public RoutineOwner {
 public:
  explicit HxisClient(PublisherClient& client) : _client(client) {}
  using Found = StepwiseResult<std::optional<HelvixIdentity>>;

  // `isAnswered` tells whether the service may have made an account, even one that is of no use.
  Routine CreateAnonymousIdentity(Found found, StepwiseResult<bool> isAnswered);
  Routine RefreshToken(std::string expiredToken, HelvixIdentity::Credentials credentials, Found found);
  // The identity of an account that the game has opened elsewhere.
  Routine GetIdentityForToken(std::string token, Found found);
  // The publisher's number for a player of another network, who gets one if he has none yet.
  Routine GetHxidMappedToNetworkUserId(int networkId, std::string userId, StepwiseResult<std::optional<int64_t>> found);

 private:
  Routine Ask(std::string method, std::string path, std::string body, StepwiseResult<std::string> answer,
              StepwiseResult<bool> isAnswered = {});
  PublisherClient& _client;
};
}  // namespace game
