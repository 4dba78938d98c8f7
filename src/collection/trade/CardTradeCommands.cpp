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
  static constexpr const char* reasons[] = {"",
                                            "the season is not active",
                                            "the player has not joined",
                                            "the game is behind",
                                            "not enough cards",
                                            "the receiver cannot be reached",
                                            "the server has failed"};
  LogManager::LogError(LogTag::Collection, "The card {} was not sent: {}", _request.cardid(),
                       status > 0 && size_t(status) < std::size(reasons) ? reasons[status] : "an unknown reason");
  if (status == 2) season.OnAnswer(CollectionResponseStatus::NotJoined, info, answer.syncid());
  const bool isOutOfDate = status == 3;
  if (isOutOfDate) season.OnAnswer(CollectionResponseStatus::NeedSync, info, answer.syncid());
  _onFailure(isOutOfDate);
}
}  // namespace game
