/*
 * Derives from a gift's fields the chat's key, the server's claim and the reward that the player
 * would get now.
 */
#include "social/chat/gifts/TeamGift.h"

#include "player/CardPacks.h"
#include "player/UserService.h"

namespace game {
// Pass gifts of one member share a key whatever the pass. User 7 completing collection 3 at stage
// 1 gives "7_3_1", so another stage is another gift.
std::string TeamGiftData::EntryKey() const {
  return From == Source::RivetPass ? fmt::format("{}", Sender.UserId)
                                   : fmt::format("{0}_{1}_{2}", Sender.UserId, SourceId, Stage);
}
bool TeamGiftData::IsClaimed() const {
  return std::ranges::count(Claimants, UserService::Instance().UserId()) > 0;
}
RewardData TeamGiftData::Reward() const {
  constexpr int quarterOfAnHour = 900;
  const bool isCards = From == Source::Collection;
  return isCards && !CardPacks::Instance().CanBeWon() ? RewardData{InventoryType::UnlimitedLife, quarterOfAnHour}
                                                      : Sent;
}
ServerClaim TeamGiftData::Claim() const {
  return From == Source::RivetPass ? ServerClaim(fmt::format("pass_gift_{}", SourceId), Sender.UserId, 0)
                                   : ServerClaim(fmt::format("collection_gift_{}", Sender.UserId), Timestamp, 0);
}
}  // namespace game
