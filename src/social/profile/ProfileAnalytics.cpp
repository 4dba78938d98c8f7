/*
 * Reports when a profile is opened and when it is closed. The closing event compares the looks at
 * both moments and carries both in its data.
 */
#include "social/profile/ProfileAnalytics.h"

#include "analytics/GameAnalytics.h"

namespace game {
void GameAnalytics::SendProfileShownEvt(bool fromTutorial, ProfileTabType tab) {
  constexpr int firstTab = int(ProfileTabType::Avatar);
  // Text1 is the reverse of fromTutorial: true when the tutorial did not open the profile. Tabs
  // are counted from the avatar tab, which is sent as 0.
  Send({.Name = "ProfileShown", .Text1 = !fromTutorial, .Text2 = int(tab) - firstTab, .Data = JsonBaseData()});
}
void GameAnalytics::SendProfileCloseEvt(const ProfileViewModel& before, const ProfileViewModel& after) {
  const auto initial = Payload()
                           .Add("initial_avatar_id", before.AvatarId)
                           .Add("initial_frame_id", before.FrameId)
                           .Add("initial_badge_id", before.BadgeId);
  const auto last = Payload()
                        .Add("last_avatar_id", after.AvatarId)
                        .Add("last_frame_id", after.FrameId)
                        .Add("last_badge_id", after.BadgeId);
  // Value tells whether the look has changed, and the three text fields hold the final look only.
  Send({.Name = "ProfileClose",
        .Value = before != after,
        .Text1 = after.AvatarId,
        .Text2 = after.FrameId,
        .Text3 = after.BadgeId,
        .Data = JsonBaseData().Add("initialProfile", initial).Add("lastProfile", last)});
}
}  // namespace game
