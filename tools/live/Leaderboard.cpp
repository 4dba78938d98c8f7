// The ranks of the stand-in server stand in answers/leaderboard.json. Only who asks differs.
#include <getSeasonalLeaderboardResponseMessage.pb.h>
#include <messageTypes.pb.h>

#include "tools/live/LiveWorld.h"

using namespace game;

static const Listed<LiveAnswer> Ranks{{pb::GET_SEASONAL_LEADERBOARD_MSG, [](LivePlayer& asker, LiveWorld&) {
  pb::GetSeasonalLeaderboardResponseMessage answer;
  answer.mutable_data()->mutable_user()->set_userid(asker.Id);
  return answer.SerializeAsString();
}}};
