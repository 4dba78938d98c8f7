#pragma once
#include <validatePaymentMessage.pb.h>
#include <validatePaymentResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "shop/billing/BillingProxy.h"

namespace game {
// Asks whether a purchase was really paid, and counts it as the player's.
class ValidatePaymentCommand final
    : public CommandOf<pb::VALIDATE_PAYMENT_MSG, pb::ValidatePaymentMessage, pb::ValidatePaymentResponseMessage> {
 public:
  enum class Verdict {
    Unknown,  // nobody has answered: the store keeps the purchase
    Paid,
    Refused,         // the store keeps it, too
    RefusedForGood,  // it is to be closed
  };
  ValidatePaymentCommand(const BillingPurchase& purchase, const BillingProduct& product, Callback<Verdict> onJudged);

 private:
  // One without a word would say that it is refused for good.
  bool IsWhole(const Answer& answer) const override { return answer.ByteSizeLong() > 0; }
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onJudged(Verdict::Unknown); }
  const Callback<Verdict> _onJudged;
};
}  // namespace game
