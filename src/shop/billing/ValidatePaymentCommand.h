#pragma once
#include <validatePaymentMessage.pb.h>
#include <validatePaymentResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "shop/billing/BillingProxy.h"

namespace game {
// Asks the game server whether a purchase was really paid. If so, the server counts it as the player's.
class ValidatePaymentCommand final
    : public CommandOf<pb::VALIDATE_PAYMENT_MSG, pb::ValidatePaymentMessage, pb::ValidatePaymentResponseMessage> {
 public:
  enum class Verdict {
    Unknown,  // nobody has answered: the store keeps the purchase
    Paid,
    Refused,         // the store keeps it, too
    RefusedForGood,  // the store has to close it
  };
  ValidatePaymentCommand(const BillingPurchase& purchase, const BillingProduct& product, Callback<Verdict> onJudged);

 private:
  // An empty answer would read as RefusedForGood.
  bool IsWhole(const Answer& answer) const override { return answer.ByteSizeLong() > 0; }
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onJudged(Verdict::Unknown); }
  const Callback<Verdict> _onJudged;
};
}  // namespace game
