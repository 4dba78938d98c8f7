/*
 * Keeps the card requests of the team's chat, one for each asking member, and sends the player's
 * own requests and the cards he gives away. A request enters through RegisterCardRequestEntryData
 * and leaves through TryRemoveCardRequest, whether a newer request, a notification, a sent card or
 * a change of the season ends it. The map holds weak pointers, so it does not keep the data alive,
 * and its readers lock a pointer first and must cope with null.
 */
#include "social/chat/cards/CardRequestService.h"

#include <Socket/requestCardResponse.pb.h>
#include <Socket/sendCardNotification.pb.h>

#include "backend/GameBackendService.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionAnalytics.h"
#include "collection/season/CollectionCommands.h"
#include "collection/season/CollectionService.h"
#include "collection/trade/CardTradeCommands.h"
#include "collection/trade/CollectionCardReceiveService.h"
#include "foundation/logging/LogManager.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"
#include "player/UserService.h"
#include "social/chat/cards/CardRequestRow.h"
#include "social/chat/socket/GameSocketService.h"
#include "social/notifications/NotificationService.h"
#include "social/teams/SocialService.h"

namespace game {
// While the game sleeps, the player is notified that he may ask for a card again.
static const Listed<SleepNotifications> NextCard{{SleepNotifications::Place::Collection, [] {
  if (!MainSceneUI::Find() || !CollectionService::Instance().CanRequestCards()) return;
  // Not above zero when the wait is over, and also while the next time is still -1, so neither
  // case sets a notification.
  const int64_t left =
      CardRequestService::Instance().GetNextRequestTimeInSeconds() - TimeService::Instance().CurrentTimeInSeconds();
  if (left >= 1) NotificationService::TrySetNotification(left, NotificationIdentifier::CollectionAskCardAvailable);
}}};

static void UpdateMark() {
  if (auto* home = MainSceneUI::Find()) home->BottomPanel().UpdateMarks();
}

CardRequestService::CardRequestService() {
  auto& season = CollectionService::Instance();
  _heard.push_back(GameSocketService::Instance().OnHelpCardRequestNotificationReceive.Subscribe(
      {this, [this](const socketpb::SendCardNotification& news) {
    LogManager::LogInfo(LogTag::Socket, "Card request help notification arrived!");
    TryRemoveCardRequest(news.requesteruserid());
    // News about another member only ends his request; cards are fetched only when the player
    // himself was helped.
    if (news.requesteruserid() != UserService::Instance().UserId()) return;
    if (auto* received = CollectionCardReceiveService::Find()) received->TryGetReceivedCards();
  }}));
  // Without a team the old waiting time means nothing; -1 blocks asking until
  // UpdateNextRequestData brings a new one.
  _heard.push_back(SocialService::Instance().OnTeamLeave.Subscribe({this, [this] { _nextRequestTime = -1; }}));
  _heard.push_back(season.StateChanged.Subscribe({this, [this, &season] {
    using enum CollectionState;
    const CollectionState state = season.State();
    // Relies on the order of CollectionState: WaitingForFinish and all states declared after it
    // end the requests.
    if (state == NotAvailable || state >= WaitingForFinish) DestroyAllEntries();
  }}));
  _heard.push_back(season.OnFirstStageCompleted.Subscribe({this, [this] { DestroyAllEntries(); }}));
  const Callback<> update{this, [this] { UpdatePlayerEntries(); }};
  _heard.push_back(CollectionCardService::Instance().OnCardRemoved.Subscribe(update));
  _heard.push_back(season.OnCurrentFeatureChanged.Subscribe(update));
}

bool CardRequestService::IsCardRequestAvailable() const {
  // The test for -1 is needed because any current time would pass the comparison with it.
  return CollectionService::Instance().CanRequestCards() && _nextRequestTime != -1 &&
         TimeService::Instance().CurrentTimeInSeconds() >= _nextRequestTime;
}
void CardRequestService::UpdateNextRequestData(int64_t seconds) {
  _nextRequestTime = seconds;
  UpdateMark();
}
void CardRequestService::SendCardRequest(int cardId, From from) {
  const int season = CollectionService::Instance().CurrentCollectionId();
  GameSocketService::Instance().SendCardRequest(
      cardId, season, {this, [this](const socketpb::RequestCardResponse* answer) { OnCardRequestAnswered(answer); }});
  GameAnalytics::SendCollectionCardRequest(int(from), cardId, SocialService::Instance().TeamId());
}

void CardRequestService::RegisterCardRequestEntryData(const std::shared_ptr<TeamCardRequestEntryData>& request) {
  // Just overwriting the map's entry would leave the older request's data undestroyed.
  TryRemoveCardRequest(request->Sender.UserId);
  _requests[request->Sender.UserId] = request;
  UpdateMark();
}
void CardRequestService::TryRemoveCardRequest(int64_t userId) {
  const auto found = _requests.find(userId);
  if (found == _requests.end()) return;
  // The entry leaves the map before DestroyData is called, so a handler that comes back here finds
  // nothing. The locked pointer keeps the data alive until the end.
  const auto request = _requests.extract(found).mapped().lock();
  if (request) {
    LogManager::LogInfo(LogTag::Collection, "Removing card request entry for user with id {0}.", userId);
    request->DestroyData();
  }
  UpdateMark();
}
int CardRequestService::GetAvailableToHelpCardRequestCount() const {
  return int(std::ranges::count_if(_requests, [](const auto& known) {
    const auto request = known.second.lock();
    return request && request->CanSend();
  }));
}
void CardRequestService::UpdatePlayerEntries() {
  // Loops over a copy, because TryRemoveCardRequest erases from _requests, which would invalidate
  // the iterator and the userId that refers to the erased key.
  for (const auto& [userId, known] : std::map(_requests)) {
    const auto request = known.lock();
    // The player's own request stays whatever cards he has; those of others go once he has too few
    // to send.
    if (!request || (!request->Sender.IsPlayer && !request->DoesHaveEnoughCardsToSend()))
      TryRemoveCardRequest(userId);
    else
      request->OnDataUpdate();
  }
  UpdateMark();
}
void CardRequestService::DestroyAllEntries() {
  if (!_requests.empty()) LogManager::LogInfo(LogTag::Collection, "Clearing card request entries.");
  for (const auto& [userId, known] : std::map(_requests)) TryRemoveCardRequest(userId);
}

void CardRequestService::HelpCardRequest(const CardSendDatum& card, From from, Callback<> onSuccess,
                                         Callback<bool> onFailure) {
  // Copies the card, as the answer comes after this method has returned. The caller's onSuccess
  // runs first, while the request is still registered; the removal after it may destroy the
  // request's data.
  const auto finish = [this, card, from, onSuccess] {
    onSuccess();
    OnCardRequestHelp();
    if (card.IsRequested) TryRemoveCardRequest(card.ReceiverUserId);
    UpdatePlayerEntries();
    GameAnalytics::SendCollectionCardSend(int(from), card.CardId, card.ReceiverUserId,
                                          SocialService::Instance().TeamId());
  };
  // The server must know that the player has the card.
  if (SetCollectionInfoCommand::IsUntold(card.CollectionId))
    InventoryService::Instance().SendInventoryToBackend({}, {});
  GameBackendService::Instance().Send(
      std::make_shared<SendCardCommand>(card, Callback<>{this, finish}, std::move(onFailure)));
}
}  // namespace game
