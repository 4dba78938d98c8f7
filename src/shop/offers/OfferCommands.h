#pragma once
#include <Offer/getOffersInfoMessage.pb.h>
#include <Offer/getOffersInfoResponseMessage.pb.h>
#include <SpecialOffer/getSpecialOfferInfoResponseMessage.pb.h>
#include <SpecialOffer/purchaseSpecialOfferMessage.pb.h>
#include <StarterOffer/getStarterOfferInfoResponseMessage.pb.h>
#include <StarterOffer/setStarterOfferStateMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
// Asks for the offers that the server sells. It need not send those again that the game has.
class GetOffersInfoCommand final
    : public CommandOf<pb::GET_OFFERS_INFO_MSG, pb::GetOffersInfoMessage, pb::GetOffersInfoResponseMessage> {
 public:
  GetOffersInfoCommand();

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};

// The offers that the player has bought, on any device. `onEnd` hears whether the server has answered; by then they are
// stored.
class GetSpecialOfferInfoCommand final
    : public CommandOf<pb::GET_SPECIAL_OFFER_INFO_MSG, NoBody, pb::GetSpecialOfferInfoResponseMessage> {
 public:
  explicit GetSpecialOfferInfoCommand(Callback<bool> onEnd) : _onEnd(std::move(onEnd)) {}

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onEnd(false); }
  const Callback<bool> _onEnd;
};

// Whether the starter offer has begun, on any device.
class GetStarterOfferInfoCommand final
    : public CommandOf<pb::GET_STARTER_OFFER_INFO_MSG, NoBody, pb::GetStarterOfferInfoResponseMessage> {
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};

class SetStarterOfferStateCommand final
    : public StoredCommandOf<PriorityCommandType::SetStarterOfferStateCommand, pb::SET_STARTER_OFFER_STATE_MSG,
                             pb::SetStarterOfferStateMessage, NoBody> {
 public:
  SetStarterOfferStateCommand() = default;
  SetStarterOfferStateCommand(int64_t finishTime, bool isPurchased);
  // There is only one starter offer. An older command, sent after a newer one, would take back that it is bought.
  bool CanOverride(const PriorityCommand&) const override { return true; }

 private:
  std::span<const StoredField> Fields() const override;
  void OnReply(const Answer&) override {}
  void OnFailure(ReplyReason) override {}  // it stays stored, and goes out again
};
class PurchaseSpecialOfferCommand final
    : public StoredCommandOf<PriorityCommandType::PurchaseSpecialOfferCommand, pb::PURCHASE_SPECIAL_OFFER_MSG,
                             pb::PurchaseSpecialOfferMessage, NoBody> {
 public:
  PurchaseSpecialOfferCommand() = default;
  explicit PurchaseSpecialOfferCommand(int64_t offerId);

 private:
  std::span<const StoredField> Fields() const override;
  void OnReply(const Answer&) override {}
  void OnFailure(ReplyReason) override {}  // it stays stored, and goes out again
};
}  // namespace game
