// The support team of the stand-in server. It answers each letter, which comes with the log of the game, with a gift.
#include <SupportGift/consumeSupportGiftResponseMessage.pb.h>
#include <SupportGift/getSupportGiftResponseMessage.pb.h>
#include <messageTypes.pb.h>

#include "tools/live/LiveWorld.h"

using namespace game;

namespace {
// How often the player has sent that type, 0 if not at all. Both answers below work from these
// counts and keep no record of gifts.
int Times(const LivePlayer& player, int type) {
  const auto found = player.Said.find(type);
  return found == player.Said.end() ? 0 : found->second.Times;
}

const Listed<LiveAnswer> Get{{pb::GET_SUPPORT_GIFT_MSG, [](LivePlayer& asker, LiveWorld&) {
  constexpr int noGift = 1;
  pb::GetSupportGiftResponseMessage answer;
  const int taken = Times(asker, pb::CONSUME_SUPPORT_GIFT_MSG);
  // A gift waits while more letters than takings have come, and asking does not use it up. With
  // two letters and one taking, it holds 2 + 1 = 3 of the booster.
  if (Times(asker, pb::SEND_LOGS_MSG) <= taken) {
    answer.set_status(noGift);
    return answer.SerializeAsString();
  }
  auto& gift = *answer.mutable_supportgiftsmeta();
  gift.set_userid(asker.Id);
  gift.set_coin(200);
  gift.set_magnetbooster(2 + taken);
  gift.set_infotextjson(R"({"english": "Hello! Your lost coins are back, with something on top. Ada",)"
                        R"("german": "Hallo! Deine Münzen sind wieder da, und noch etwas dazu. Ada",)"
                        R"("turkish": "Merhaba! Kayıp altınların geri geldi, bir de hediye var. Ada"})");
  return answer.SerializeAsString();
}}};
const Listed<LiveAnswer> Take{{pb::CONSUME_SUPPORT_GIFT_MSG, [](LivePlayer& asker, LiveWorld&) {
  constexpr int refused = 1;
  pb::ConsumeSupportGiftResponseMessage answer;
  // The request being answered is counted already, hence `<` here but `<=` above: after one letter
  // the first taking compares 1 < 1 and passes, the second 1 < 2 and is refused.
  if (Times(asker, pb::SEND_LOGS_MSG) < Times(asker, pb::CONSUME_SUPPORT_GIFT_MSG)) answer.set_status(refused);
  return answer.SerializeAsString();
}}};
}  // namespace
