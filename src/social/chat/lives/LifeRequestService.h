#pragma once
#include <cstdint>
#include <map>
#include <memory>

#include "foundation/scopes/Service.h"

namespace card::protobuf::socket::messages {
class ConsumeInboxResponse;
}

namespace game {
struct TeamLifeRequestEntryData;

// Team mates ask each other for lives. The server's answers count wherever the player is by then, so this service
// outlives the home screen.
class LifeRequestService final : public Service<LifeRequestService, ServiceScopeType::ApplicationScope> {
 public:
  LifeRequestService();

  // Whether the player may ask: his inbox has room, and the last time was long enough ago.
  bool IsLifeRequestAvailable() const;
  void UpdateNextRequestTime(int64_t seconds);

  // The requests that the chat shows, one for each member: a newer one takes the place of the last. They are forgotten
  // together with their rows.
  void RegisterLifeRequestEntryData(const std::shared_ptr<TeamLifeRequestEntryData>& request);
  void TryRemoveLifeRequest(int64_t userId);
  int GetAvailableToHelpLifeRequestCount() const;

  static constexpr int LifeRequestHelpRewardCoins = 1;
  // Gives that member a life, for which the player gets a coin. Calls back with whether the server has agreed.
  void HelpLifeRequest(int64_t targetUserId, Callback<bool> onAnswer);
  // Moves the lives that others have sent into the player's inbox.
  void ConsumeInbox();

 private:
  std::shared_ptr<TeamLifeRequestEntryData> Find(int64_t userId) const;
  void AddHelperToRequest(int64_t targetUserId, int64_t helperUserId);
  static void TakeLives(const card::protobuf::socket::messages::ConsumeInboxResponse& inbox);

  int64_t _nextRequestTime = -1;                                         // in seconds; -1 until the server has told it
  std::map<int64_t, std::weak_ptr<TeamLifeRequestEntryData>> _requests;  // by the member who asks
  Subscription _helped;
};
}  // namespace game
