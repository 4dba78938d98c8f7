/*
 * Picks avatars by a draw from a random generator, seeded or not, and frames by filtering the
 * milestone table, with the default frame where none qualifies.
 */
#include "social/profile/ProfileRandomUtil.h"

#include <ranges>

#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "player/UserService.h"
#include "social/profile/MilestoneFrames.h"

namespace game {
int ProfileRandomUtil::GetNotSeededRandomAvatarId() {
  TarvoXorShiftRandom random;
  return GetRandomAvatarIdForRandom(random);
}
int ProfileRandomUtil::GetRandomAvatarIdForUser() {
  return GetRandomAvatarIdForSeed(int(UserService::Instance().UserId()));
}
int ProfileRandomUtil::GetRandomAvatarIdForSeed(int seed) {
  TarvoXorShiftRandom random(seed);
  return GetRandomAvatarIdForRandom(random);
}
int ProfileRandomUtil::GetRandomAvatarIdForRandom(IRandom& random) {
  // The upper bound is exclusive, as the index into the frames below also needs, so draws from 0
  // to 14 become ids 1 to 15.
  return 1 + random.Next(0, DefaultAvatarCount);
}
ProfileViewModel ProfileRandomUtil::LookOf(int64_t userId, int avatarId, int frameId, int badgeId) {
  // The user id is narrowed to int just as in GetRandomAvatarIdForUser, so both give one user the
  // same avatar.
  return {avatarId ? avatarId : GetRandomAvatarIdForSeed(int(userId)), frameId ? frameId : DefaultFrameId, badgeId};
}

std::vector<int> ProfileRandomUtil::GetAvailableFrameList(int maxLevel) {
  std::vector<int> frames;
  // The comparison is strict: for a maxLevel of 20, a frame that unlocks at 20 is left out.
  for (const FrameDatum& frame : MilestoneFrames | std::views::reverse)
    if (frame.UnlockLevel < maxLevel) frames.push_back(frame.Id);
  return frames;
}
int ProfileRandomUtil::GetLastUnlockedProfileFrame(int level) {
  const auto frames = GetAvailableFrameList(level);
  return frames.empty() ? DefaultFrameId : frames.front();
}
int ProfileRandomUtil::GetRandomFrameIdLowerThanCurrentLevelForSeed(int seed, int maxLevel) {
  const auto frames = GetAvailableFrameList(maxLevel);
  if (frames.empty()) return DefaultFrameId;
  return frames[size_t(TarvoXorShiftRandom(seed).Next(0, int(frames.size())))];
}
}  // namespace game
