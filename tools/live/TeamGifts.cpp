// Members of a team give each other something when they complete a collection or buy a season pass.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "tools/live/Team.h"

using namespace game;
using Json = nlohmann::ordered_json;

// The types of the chat actions that TakeGift looks for.
static constexpr int PassGift = 7, CollectionGift = 9;

void LiveTeam::GiveTo(int64_t userId) {
  constexpr int smallPack = 2002;
  Team* const team = TeamOf(userId);
  // The insert comes last on purpose: a call without a team or a season must not use up the
  // player's only gift.
  if (!team || Season == 0 || !_presented.insert(userId).second) return;
  const pb::TeamMemberData from = Somebody(*team, userId);
  // TakeGift adds to the claimants, so they have to start as an empty array.
  const Json gift{{"collectionId", Season}, {"prestigeCounter", 0},       {"dlcKey", ""}, {"recipients", {userId}},
                  {"type", smallPack},      {"claimants", Json::array()}, {"amount", 1}};
  Tell(*team, Json{{"type", CollectionGift},
                   {"uid", from.userid()},
                   {"name", from.nickname()},
                   {"avatarId", from.avatarid()},
                   {"frameId", from.frameid()},
                   {"badgeId", from.badgeid()},
                   {"timestamp", Now()},
                   {"data", gift}}
                  .dump());
}
int LiveTeam::TakeGift(int64_t userId, int64_t senderId, int64_t timestamp) {
  enum Status { Success, AlreadyClaimed, UserNotFound };
  // With timestamp 0 the first pass gift of that sender matches. Otherwise the type and the exact
  // timestamp that GiveTo wrote must match as well.
  const auto isIt = [&](const Json& gift) {
    if (!gift.is_object() || gift.value("uid", int64_t(0)) != senderId) return false;
    if (timestamp == 0) return gift.value("type", 0) == PassGift;
    return gift.value("type", 0) == CollectionGift && gift.value("timestamp", int64_t(0)) == timestamp;
  };
  if (Team* const team = TeamOf(userId))
    for (std::string& action : team->Chat) {
      // With false as the last argument, text that is no JSON gives a discarded value instead of
      // an exception. It is no object, so isIt turns it down.
      Json gift = Json::parse(action, nullptr, false);
      if (!isIt(gift)) continue;
      Json& claimants = gift["data"]["claimants"];
      if (std::ranges::count(claimants, Json(userId))) return AlreadyClaimed;
      claimants.push_back(userId);
      // The chat keeps actions as text, so the longer list of claimants has to be written back.
      // The next attempt then finds the player in it and returns AlreadyClaimed.
      action = gift.dump();
      return Success;
    }
  return UserNotFound;
}
