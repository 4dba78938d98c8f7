#include "social/teams/SocialService.h"

#include <teamData.pb.h>

#include "database/dao/UserPropertiesDao.h"
#include "protocol/Messages.h"

namespace game {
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
}  // namespace game
