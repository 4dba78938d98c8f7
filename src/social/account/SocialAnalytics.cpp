/*
 * Reports how sign-ins and sign-outs begin and end. Begin notes the player, his level and his
 * account ids; one of the TrySend methods later uses up _hasBegun and sends the matching event, or
 * nothing if no Begin came before.
 */
#include "social/account/SocialAnalytics.h"

#include "analytics/GameAnalytics.h"
#include "database/dao/UserPropertiesDao.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "publisher/HelvixAnalyticsService.h"

namespace game {
using enum SocialAccountType;

std::string SocialAnalytics::NameOf(SocialAccountType account) {
  return account == Facebook ? "Facebook" : account == Apple ? "Apple" : account == Google ? "Google" : "";
}
std::string SocialAnalytics::IdOf(SocialAccountType account) {
  const auto& player = UserPropertiesDao::Instance();
  return account == Facebook ? player.FacebookId() : account == Apple ? player.AppleUserId() : player.GoogleId();
}

void SocialAnalytics::Begin(SocialAccountType account) {
  _hasBegun = true;
  _userId = UserService::Instance().UserId();
  _level = InventoryService::Instance().CurrentLevel();
  // All three are overwritten, empty ones too, so no id of an earlier attempt is left.
  for (const auto each : {Apple, Facebook, Google}) _ids[each] = IdOf(each);
  if (account != None)
    GameAnalytics::Send({.Name = NameOf(account) + "ConnectButtonClick", .Data = JsonBaseWithLevelInfoData()});
}
void SocialAnalytics::TrySendSignIn(SocialAccountType account, bool isDone) {
  if (!std::exchange(_hasBegun, false)) return;
  if (!isDone)
    return GameAnalytics::Send({.Name = NameOf(account) + "ConnectFail", .Data = JsonBaseWithLevelInfoData()});
  // The id is read now, because the account was not yet linked at Begin, whereas Send adds the
  // user id and level from that time.
  Send(account, "ConnectSuccess", IdOf(account));
  HelvixAnalyticsService::Instance().SendAuthMethodEvent(account, IdOf(account));
}
void SocialAnalytics::TrySendSignOut() {
  if (!std::exchange(_hasBegun, false)) return;
  // Uses the remembered ids, since the player has lost his accounts by now. A player with Google
  // and Apple gives two events, "AppleDisconnect" and "GoogleDisconnect".
  for (const auto account : {Apple, Facebook, Google})
    if (!_ids[account].empty()) Send(account, "Disconnect", _ids[account]);
}
void SocialAnalytics::Send(SocialAccountType account, const char* what, const std::string& id) const {
  GameAnalytics::Send({.Name = NameOf(account) + what,
                       .Text1 = id,
                       .Text2 = _userId,
                       .Text3 = _level,
                       .Data = JsonBaseWithLevelInfoData()});
}
}  // namespace game
