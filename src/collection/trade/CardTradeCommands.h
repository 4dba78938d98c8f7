#pragma once
#include <Collection/getReceivedCardsMessage.pb.h>
#include <Collection/getReceivedCardsResponseMessage.pb.h>
#include <Collection/sendCardMessage.pb.h>
#include <Collection/sendCardResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "collection/trade/CollectionTradeService.h"

namespace game {
// Asks the server for the cards that others have sent.
class GetReceivedCardsCommand final
    : public CommandOf<pb::GET_RECEIVED_CARDS_MSG, pb::GetReceivedCardsMessage, pb::GetReceivedCardsResponseMessage> {
 public:
  GetReceivedCardsCommand(int64_t collectionId, Callback<const std::vector<ReceivedCard>&> onSuccess)
      : _onSuccess(std::move(onSuccess)) {
    _request.set_collectionid(collectionId);
  }

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // TryGetReceivedCards asks again
  const Callback<const std::vector<ReceivedCard>&> _onSuccess;
};

// Gives a second copy to another player. It has left the album when `onSuccess` is called. `onFailure` hears whether the
// album was out of date. Then the server's is there now, and may lack the card already, if an earlier answer got lost.
class SendCardCommand final : public CommandOf<pb::SEND_CARD_MSG, pb::SendCardMessage, pb::SendCardResponseMessage> {
 public:
  SendCardCommand(const CardSendDatum& card, Callback<> onSuccess, Callback<bool> onFailure);

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onFailure(false); }
  const Callback<> _onSuccess;
  const Callback<bool> _onFailure;
};
}  // namespace game
