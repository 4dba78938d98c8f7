#include "social/profile/ProfileCommands.h"

#include "database/dao/PriorityCommandMetaDao.h"
#include "database/dao/ProfileDao.h"
#include "foundation/logging/LogManager.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
STORED_COMMAND(ClaimProfileItemCommand);

SetProfileInfoCommand::SetProfileInfoCommand(const ProfileViewModel& look) {
  _request.set_avatarid(look.AvatarId);
  _request.set_frameid(look.FrameId);
  _request.set_badgeid(look.BadgeId);
}
void SetProfileInfoCommand::OnReply(const Answer&) {
  auto& profile = ProfileDao::Instance();
  // The player may have changed his look again since this was sent.
  if (profile.ProfileAvatarId() == _request.avatarid() && profile.ProfileFrameId() == _request.frameid() &&
      profile.ProfileBadgeId() == _request.badgeid())
    profile.ProfileDataSyncNeeded.Set(false);
}

ClaimProfileItemCommand::ClaimProfileItemCommand(int itemId, pb::ProfileItemType type) {
  _request.set_itemid(itemId);
  _request.set_itemtype(type);
}
std::vector<int> ClaimProfileItemCommand::ItemsToClaim(pb::ProfileItemType type) {
  std::vector<int> items;
  for (const auto& row : PriorityCommandMetaDao::Instance().GetAllEntries())
    if (ClaimProfileItemCommand claim;
        row->Type == StoredAs && claim.Deserialize(row->Data) && claim._request.itemtype() == type)
      items.push_back(claim._request.itemid());
  return items;
}
std::span<const StoredField> ClaimProfileItemCommand::Fields() const {
  static constexpr StoredField fields[] = {{"item_id", Request::kItemIdFieldNumber},
                                           {"item_type", Request::kItemTypeFieldNumber}};
  return fields;
}
void ClaimProfileItemCommand::OnFailure(ReplyReason) {
  LogManager::LogError(LogTag::Profile, "ClaimProfileItemCommand failed");
}

void GetProfileTutorialInfoCommand::OnReply(const Answer& answer) {
  auto& profile = ProfileDao::Instance();
  if (!answer.didseetutorial()) return profile.ProfileWaitingForTutorial.Set(true);
  profile.NeedToShowProfileTutorial.Set(false);
  profile.HasSeenProfileTutorial.Set(true);
}
void GetProfileTutorialInfoCommand::OnFailure(ReplyReason) {
  ProfileDao::Instance().ProfileWaitingForTutorial.Set(true);
}

void SetProfileTutorialAsSeenCommand::OnReply(const Answer&) {
  auto& profile = ProfileDao::Instance();
  profile.NeedToShowProfileTutorial.Set(false);
  profile.ProfileTutorialDataSyncNeeded.Set(false);
}
void SetProfileTutorialAsSeenCommand::OnFailure(ReplyReason) {
  ProfileDao::Instance().ProfileTutorialDataSyncNeeded.Set(true);
}
}  // namespace game
