#pragma once
#include "database/DataScopes.h"
#include "database/KeyValueDao.h"

namespace game {
// How the player shows himself to others, and what he has seen of his profile.
class ProfileDao final : public InUserData<ProfileDao, KeyValueDao> {
 public:
  ProfileDao() : InDataScope("profile_data") {}

  const Property<int> ProfileAvatarId{this, "profile_avatar_id"}, ProfileFrameId{this, "profile_frame_id"},
      ProfileBadgeId{this, "profile_badge_id"};
  // Changes that the server has not taken yet.
  const Property<bool> ProfileDataSyncNeeded{this, "profile_sync_flag"};
  const Property<bool> ProfileTutorialDataSyncNeeded{this, "profile_tutorial_sync_flag"};

  const Property<bool> NeedToShowProfileTutorial{this, "need_to_show_profile_tutorial"};
  const Property<bool> HasSeenProfileTutorial{this, "has_seen_profile_tutorial"};
  const Property<bool> HasSeenFirstTimeFrameTabAfterSeenTutorial{this, "has_seen_first_time_frame_tab_after_tutorial"};
  const Property<bool> ProfileWaitingForTutorial{this, "profile_waiting_for_tutorial"};
  const Property<int> ProfileDialogLastFrameTabSelectedLevel{this, "profile_last_frame_tab_selected_level"};

  const Property<bool> ClaimedAnyFrames{this, "claimed_any_frames"};
  // Ids with commas between them.
  const Property<std::string> ClaimedBadges{this, "claimed_badges"}, ClaimedAvatars{this, "claimed_avatars"},
      NotSeenBadgeIds{this, "not_seen_badge_ids"}, NotSeenAvatarIds{this, "not_seen_avatar_ids"};
  // Sets of tabs, as TextOf writes them and ToHashSet reads them.
  const Property<std::string> NotEquippedNotSeenProfileTypes{this, "not_equipped_not_seen_profile_types"},
      EquippedNotSeenProfileTypes{this, "equipped_not_seen_profile_types"};
  // Earlier versions kept only one tab.
  const Property<int> LastProfileTabToOpen{this, "last_profile_tab_to_open"};
};
}  // namespace game
