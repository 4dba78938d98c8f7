#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "foundation/scopes/Service.h"

namespace card::protobuf::socket::messages {
class RequestCardResponse;
}

namespace game {
struct CardSendDatum;
struct TeamCardRequestEntryData;

// Team mates ask each other for cards that are missing in their albums, and send those that they have twice.
class CardRequestService final : public Service<CardRequestService, ServiceScopeType::ApplicationScope> {
 public:
  // For statistics: where a request or a sent card has begun.
  enum class From { Chat = 1, Collection = 2 };

  CardRequestService();

  // Whether the player may ask: cards are missing, and the last time was long enough ago.
  bool IsCardRequestAvailable() const;
  void UpdateNextRequestData(int64_t seconds);
  int64_t GetNextRequestTimeInSeconds() const { return _nextRequestTime; }

  void SendCardRequest(int cardId, From from);
  // The server's answer, or null if none has come.
  Event<const card::protobuf::socket::messages::RequestCardResponse*> OnCardRequestAnswered;

  // The requests that the chat shows, one for each member: a newer one takes the place of the last.
  void RegisterCardRequestEntryData(const std::shared_ptr<TeamCardRequestEntryData>& request);
  void TryRemoveCardRequest(int64_t userId);
  int GetAvailableToHelpCardRequestCount() const;

  // Gives a second copy away. One of the two callbacks is called, as by SendCardCommand.
  void HelpCardRequest(const CardSendDatum& card, From from, Callback<> onSuccess, Callback<bool> onFailure);
  Event<> OnCardRequestHelp;
  // Called when the player can send more or fewer cards than before. Removes requests that he cannot fulfil any more.
  void UpdatePlayerEntries();

 private:
  void DestroyAllEntries();

  int64_t _nextRequestTime = -1;                                         // in seconds; -1 until the server has told it
  std::map<int64_t, std::weak_ptr<TeamCardRequestEntryData>> _requests;  // by the member who asks
  std::vector<Subscription> _heard;
};
}  // namespace game
