// The payments of the stand-in server: it believes the receipts of the desk's own store, each for one player.
#include <messageTypes.pb.h>
#include <validatePaymentMessage.pb.h>
#include <validatePaymentResponseMessage.pb.h>

#include "tools/live/LiveWorld.h"

using namespace game;

namespace {
struct Payments {
  std::map<std::string, int64_t> Players;  // by transaction
};

const Listed<LiveAnswer> Validate{
    {pb::VALIDATE_PAYMENT_MSG, [](LivePlayer& asker, LiveWorld& world) {
       constexpr int paid = 200, keepOpen = 2, close = 1;
       const auto payment = asker.LastSaid<pb::ValidatePaymentMessage>(pb::VALIDATE_PAYMENT_MSG);
       pb::ValidatePaymentResponseMessage answer;
       if (payment.receipt().find("\"DESK." + payment.transactionid() + '"') == std::string::npos) {
         answer.set_result(400);
         answer.set_adviceconsume(close);
         return answer.SerializeAsString();
       }
       auto& players = world.Records.Of<Payments>().Players;
       const bool isHis = players.try_emplace(payment.transactionid(), asker.Id).first->second == asker.Id;
       answer.set_result(isHis ? paid : 409);
       answer.set_adviceconsume(isHis ? close : keepOpen);
       return answer.SerializeAsString();
     }}};
}  // namespace
