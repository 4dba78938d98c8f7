// The shop of the stand-in server. It accepts the receipts of the store on desktops, each for one player, and remembers
// which offers he has bought.
#include <SpecialOffer/getSpecialOfferInfoResponseMessage.pb.h>
#include <SpecialOffer/purchaseSpecialOfferMessage.pb.h>
#include <StarterOffer/getStarterOfferInfoResponseMessage.pb.h>
#include <StarterOffer/setStarterOfferStateMessage.pb.h>
#include <messageTypes.pb.h>
#include <validatePaymentMessage.pb.h>
#include <validatePaymentResponseMessage.pb.h>

#include <set>

#include "tools/live/LiveWorld.h"

using namespace game;

namespace {
// Belongs to the world and not to a player, because a used transaction must be found whoever sends
// it.
struct Payments {
  std::map<std::string, int64_t> Players;  // by transaction
};

const Listed<LiveAnswer> Validate{{pb::VALIDATE_PAYMENT_MSG, [](LivePlayer& asker, LiveWorld& world) {
  constexpr int paid = 200, keepOpen = 2, close = 1;
  const auto payment = asker.LastSaid<pb::ValidatePaymentMessage>(pb::VALIDATE_PAYMENT_MSG);
  pb::ValidatePaymentResponseMessage answer;
  // The quotes on both sides make sure that the whole id matches: transaction 12 is not found in a
  // receipt that holds "DESK.123".
  if (payment.receipt().find("\"DESK." + payment.transactionid() + '"') == std::string::npos) {
    answer.set_result(400);
    answer.set_adviceconsume(close);
    return answer.SerializeAsString();
  }
  auto& players = world.Records.Of<Payments>().Players;
  // `try_emplace` leaves an existing entry alone, so a transaction stays with the first player who
  // sends it. If he sends it again, he gets 200 once more. Another player gets 409 and the advice
  // to keep the purchase open.
  const bool isHis = players.try_emplace(payment.transactionid(), asker.Id).first->second == asker.Id;
  answer.set_result(isHis ? paid : 409);
  answer.set_adviceconsume(isHis ? close : keepOpen);
  return answer.SerializeAsString();
}}};

// A set, so an offer that is reported twice is listed once.
struct BoughtOffers {
  std::set<int64_t> Ids;
};
const Listed<LiveAnswer> Bought{{pb::PURCHASE_SPECIAL_OFFER_MSG, [](LivePlayer& asker, LiveWorld&) {
  const auto said = asker.LastSaid<pb::PurchaseSpecialOfferMessage>(pb::PURCHASE_SPECIAL_OFFER_MSG);
  asker.Records.Of<BoughtOffers>().Ids.insert(said.offerid());
  // There is nothing to tell: the purchase shows when the device next asks `SpecialOffers`.
  return std::string();
}}};
const Listed<LiveAnswer> SpecialOffers{{pb::GET_SPECIAL_OFFER_INFO_MSG, [](LivePlayer& asker, LiveWorld&) {
  pb::GetSpecialOfferInfoResponseMessage answer;
  for (const int64_t id : asker.Records.Of<BoughtOffers>().Ids) answer.add_purchasedofferids(id);
  return answer.SerializeAsString();
}}};
// Needs no record, as it repeats what the player's last `SetStarterOfferStateMessage` said. If he
// has sent none, that message is empty, so the time is 0 and the offer counts as not purchased.
const Listed<LiveAnswer> StarterOffer{{pb::GET_STARTER_OFFER_INFO_MSG, [](LivePlayer& asker, LiveWorld&) {
  const auto said = asker.LastSaid<pb::SetStarterOfferStateMessage>(pb::SET_STARTER_OFFER_STATE_MSG);
  pb::GetStarterOfferInfoResponseMessage answer;
  answer.set_finishtime(said.finishtime());
  answer.set_ispurchased(said.ispurchased());
  return answer.SerializeAsString();
}}};
}  // namespace
