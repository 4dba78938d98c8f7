#include "collection/trade/CardTradeCommands.h"

#include "collection/season/CollectionService.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/ForeignText.h"

namespace game {
void GetReceivedCardsCommand::OnReply(const Answer& answer) {
  std::vector<ReceivedCard> cards;
  for (const auto& card : answer.receivedcards())
    cards.push_back({.SenderId = card.senderid(),
                     .TradeId = card.tradeid(),
                     .CardId = card.cardid(),
                     .SenderNickname = ForeignText::Shown(card.sendernickname(), ForeignText::Name),
                     .SenderProfile = {card.senderavatarid(), card.senderframeid(), card.senderbadgeid()}});
  _onSuccess(cards);
}

SendCardCommand::SendCardCommand(const CardSendDatum& card, Callback<> onSuccess, Callback<bool> onFailure)
    : _onSuccess(std::move(onSuccess)), _onFailure(std::move(onFailure)) {
  _request.set_receiveruserid(card.ReceiverUserId);
  _request.set_collectionid(card.CollectionId);
  _request.set_cardid(card.CardId);
  _request.set_isrequested(card.IsRequested);
  _request.set_requestmessagetimestamp(card.RequestMessageTimestamp);
}
void SendCardCommand::FillLate(Request& request) const {
  request.set_syncid(CollectionService::GetMostRecentSyncId(request.collectionid()));
}
void SendCardCommand::OnReply(const Answer& answer) {
  auto& season = CollectionService::Instance();
  const int status = answer.status();
  const auto* const info = answer.has_infometa() ? &answer.infometa() : nullptr;
  if (status == 0) {
    season.OnCardSent(int(_request.collectionid()), _request.cardid(), answer.syncid());
    CollectionTradeService::CountSentCard();  // here, because the dialog may be gone by now
    return _onSuccess();
  }
  static constexpr const char* reasons[] = {
      "! Unexpected status.",          "! Collection event is not active.", "! User has not joined the collection.",
      "! Client needs to sync data.",  "! Not enough cards to send.",       " due to socket error.",
      " due to internal server error."};
  LogManager::LogWarning(LogTag::Collection, "Collection set command failed{} Card: {}, status: {}",
                         reasons[status > 0 && size_t(status) < std::size(reasons) ? status : 0], _request.cardid(),
                         status);
  if (status == 2) season.OnAnswer(CollectionResponseStatus::NotJoined, info, answer.syncid());
  const bool isOutOfDate = status == 3;
  if (isOutOfDate) season.OnAnswer(CollectionResponseStatus::NeedSync, info, answer.syncid());
  _onFailure(isOutOfDate);
}
}  // namespace game
