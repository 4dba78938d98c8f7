#include "shop/frenzy/CoinFrenzyCommands.h"

#include "foundation/logging/LogManager.h"
#include "shop/frenzy/CoinFrenzyService.h"

namespace game {
STORED_COMMAND(SetCoinFrenzyInfoCommand);

// The answers to all three commands have the same status numbers and fields.
template <class Answer>
static void HandOver(const char* command, const Answer& answer) {
  enum { Known = 0, OtherOffer = 2, OutOfSync = 3 };
  const int status = answer.status();
  const bool isKnown = status == Known || status == OtherOffer || status == OutOfSync;
  if (!isKnown || !answer.has_infometa())
    return LogManager::LogWarning(LogTag::CoinFrenzy, "Unexpected status {0} in coin frenzy {1} command.", status,
                                  command);
  if (status == OtherOffer)
    LogManager::LogWarning(LogTag::CoinFrenzy, "Received offer full sync request from backend. Resetting offer.");
  auto& frenzy = CoinFrenzyService::Instance();
  status == Known ? frenzy.OnConfirmed(answer.infometa(), answer.syncid())
                  : frenzy.OnRecordReceived(answer.infometa(), answer.syncid());
}

void JoinCoinFrenzyCommand::OnReply(const Answer& answer) {
  HandOver("join", answer);
}
void GetCoinFrenzyInfoCommand::FillLate(Request& request) const {
  request.set_syncid(CoinFrenzyService::GetMostRecentSyncId(request.offerid()));
}
void GetCoinFrenzyInfoCommand::OnReply(const Answer& answer) {
  HandOver("get info", answer);
  SetCoinFrenzyInfoCommand::SettleOvertaking(_request.offerid());
  _onEnd();
}

std::span<const StoredField> SetCoinFrenzyInfoCommand::Fields() const {
  static constexpr StoredField fields[] = {{"offer_id", Request::kOfferIdFieldNumber, StoredField::Identity},
                                           {"is_purchased", Request::kIsPurchasedFieldNumber},
                                           {"progress", Request::kProgressFieldNumber},
                                           {"claim_state", Request::kClaimStateFieldNumber},
                                           {"is_waiting_for_tutorial", Request::kIsWaitingForTutorialFieldNumber},
                                           {"is_finished", Request::kIsFinishedFieldNumber}};
  return fields;
}
void SetCoinFrenzyInfoCommand::FillLate(Request& request) const {
  request.set_syncid(CoinFrenzyService::GetMostRecentSyncId(request.offerid()));
}
void SetCoinFrenzyInfoCommand::OnReply(const Answer& answer) {
  HandOver("set progress", answer);
}
}  // namespace game
