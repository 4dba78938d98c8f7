#include "social/teams/SocialService.h"

#include <teamData.pb.h>

#include "database/dao/UserPropertiesDao.h"

namespace game {
void SocialService::Initialize() {}

bool SocialService::IsOpen() const {
  return false;  // PENDING(social): from level 20 on, once there is a page for teams
}
bool SocialService::HasTeam() const {
  return UserPropertiesDao::Instance().SocialInfoReceivedBefore() && (Team() || TeamId() != 0);
}
int64_t SocialService::TeamId() const {
  return UserPropertiesDao::Instance().TeamId();
}
const pb::TeamData* SocialService::Team() const {
  return nullptr;  // PENDING(social): what the server has told last of the team with this TeamId
}
std::string SocialService::TeamName() const {
  const pb::TeamData* team = Team();
  return team ? team->teammetadata().name() : "";
}
const pb::TeamMemberData* SocialService::FindMember(int64_t userId) const {
  const pb::TeamData* team = Team();
  if (!team) return nullptr;
  const auto found = std::ranges::find(team->teammembers(), userId, &pb::TeamMemberData::userid);
  return found == team->teammembers().end() ? nullptr : &*found;
}
bool SocialService::IsTeamDataFocusValid() const {
  return Team();
}

bool SocialService::TeamChatEnabled() const {
  return true;
}
void SocialService::SetTeamChatEnabled(bool) {}

void SocialService::GetSocialInfo(Callback<int, int64_t>) {}
void SocialService::TryConnectToSocial() {}
void SocialService::UpdateSocialPageView(bool) const {}
void SocialService::GetTeamInfo(int64_t, Callback<int, const pb::TeamData&>) {}
void SocialService::AddFocusInCommands(CommandList&) {}
void SocialService::TriggerTeamLeaveActions(LeaveReason) {}
}  // namespace game
