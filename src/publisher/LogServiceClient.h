#pragma once
#include <deque>

#include "analytics/Payload.h"
#include "publisher/PublisherClient.h"
#include "publisher/PublisherLog.h"

namespace game {
// Sends a sample of the kit's log to the publisher. Nobody waits for it, and what fails is lost.
class LogServiceClient : public RoutineOwner {
 public:
  LogServiceClient(PublisherClient& client, const PublisherSettings& settings, const HelvixIdentityStore& identities);
  // Called when it is known which lines are wanted.
  void Start();
  // Called when the publisher shall hear nothing.
  void Stop();

  static bool ShouldSample(const PublisherSettings& settings, PublisherLogLevel level, const std::string& message);

 private:
  void Take(const PublisherLog::Line& line);
  bool IsWanted(PublisherLogLevel level, const std::string& message) const;
  Routine SendBatches();
  Payload DescribeDevice(const Payload& entry) const;

  PublisherClient& _client;
  const PublisherSettings& _settings;
  const HelvixIdentityStore& _identities;
  struct Waiting {
    PublisherLogLevel Level;
    std::string Text;
    Payload Entry;
  };
  std::deque<Waiting> _waiting;
  bool _isStarted = false;
  Subscription _written;
};
}  // namespace game
