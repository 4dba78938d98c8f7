// The team chest of the stand-in server. The player's team has won some balls already, and his own bring the first
// chest within a few levels.
#include <TeamChest/getTeamChestInfoResponseMessage.pb.h>
#include <TeamChest/syncTeamChestClaimMessage.pb.h>
#include <TeamChest/syncTeamChestClaimResponseMessage.pb.h>
#include <TeamChest/syncTeamChestProgressMessage.pb.h>
#include <TeamChest/syncTeamChestProgressResponseMessage.pb.h>
#include <messageTypes.pb.h>

#include "tools/live/Team.h"

using namespace game;

namespace {
// Balls count for the team to which the first one was brought.
struct Contribution {
  int64_t TeamId = 0;
};
constexpr int Restrained = 2, WaitingForFirstContribution = 1, Playing = 0;
constexpr int OfOthers[] = {11, 8, 5, 4, 2, 1, 1};  // the rest of the team has yet to begin

const Listed<LiveAnswer> Info{{pb::GET_TEAM_CHEST_INFO_MSG, [](LivePlayer& asker, LiveWorld& world) {
  const auto said = asker.LastSaid<pb::SyncTeamChestProgressMessage>(pb::SYNC_TEAM_CHEST_PROGRESS_MSG);
  const int64_t counted = asker.Records.Of<Contribution>().TeamId;
  pb::GetTeamChestInfoResponseMessage answer;
  answer.set_iswaitingfortutorial(!asker.HasSaid(pb::SYNC_TEAM_CHEST_PROGRESS_MSG) || said.iswaitingfortutorial());
  answer.set_contributedteamid(counted);
  answer.set_userclaimstate(asker.LastSaid<pb::SyncTeamChestClaimMessage>(pb::SYNC_TEAM_CHEST_CLAIM_MSG).claimstate());
  answer.set_eventstate(counted ? Playing : WaitingForFirstContribution);
  auto& info = *answer.mutable_infometa();
  const LiveTeam::Team* team = LiveTeam::In(world).TeamOf(asker.Id);
  if (!team) return answer.SerializeAsString();
  const bool isRestrained = counted != 0 && counted != team->Data.teammetadata().teamid();
  if (isRestrained) answer.set_eventstate(Restrained);
  size_t others = 0;
  for (const pb::TeamMemberData& member : team->Data.teammembers()) {
    const bool isAsker = member.userid() == asker.Id;
    const int balls = isAsker                        ? (isRestrained ? 0 : said.progress())
                      : others < std::size(OfOthers) ? OfOthers[others++]
                                                     : 0;
    auto& told = *info.add_chestmembers();
    told.set_userid(member.userid());
    told.set_nickname(member.nickname());
    told.set_avatarid(member.avatarid());
    told.set_frameid(member.frameid());
    told.set_badgeid(member.badgeid());
    told.set_progress(balls);
    told.set_isrestrained(isAsker && isRestrained);
    info.set_teamprogress(info.teamprogress() + balls);
  }
  return answer.SerializeAsString();
}}};
const Listed<LiveAnswer> Progress{{pb::SYNC_TEAM_CHEST_PROGRESS_MSG, [](LivePlayer& asker, LiveWorld& world) {
  const auto said = asker.LastSaid<pb::SyncTeamChestProgressMessage>(pb::SYNC_TEAM_CHEST_PROGRESS_MSG);
  int64_t& counted = asker.Records.Of<Contribution>().TeamId;
  const LiveTeam::Team* team = LiveTeam::In(world).TeamOf(asker.Id);
  if (counted == 0 && team && said.progress() > 0) counted = team->Data.teammetadata().teamid();
  return pb::SyncTeamChestProgressResponseMessage().SerializeAsString();
}}};
const Listed<LiveAnswer> Claim{{pb::SYNC_TEAM_CHEST_CLAIM_MSG, [](LivePlayer&, LiveWorld&) {
  return pb::SyncTeamChestClaimResponseMessage().SerializeAsString();
}}};
}  // namespace
