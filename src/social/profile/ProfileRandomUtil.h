#pragma once
#include <cstdint>
#include <vector>

#include "social/profile/ProfileViewModel.h"

namespace game {
class IRandom;

// Avatars and frames for players who have chosen none. The same seed gives the same picture on every device.
class ProfileRandomUtil {
 public:
  static constexpr int DefaultAvatarCount = 15;  // from id 1 on; everybody has them

  static int GetNotSeededRandomAvatarId();
  // For the player on this device, until he chooses an avatar.
  static int GetRandomAvatarIdForUser();
  static int GetRandomAvatarIdForSeed(int seed);
  static int GetRandomAvatarIdForRandom(IRandom& random);
  // The look of a player in the server's records, with a default avatar or frame if its id is 0.
  static ProfileViewModel LookOf(int64_t userId, int avatarId, int frameId, int badgeId);

  // The frames that unlock below this level, the best first; none for level 0.
  static std::vector<int> GetAvailableFrameList(int maxLevel);
  // The best of these frames, for a player who has chosen none.
  static int GetLastUnlockedProfileFrame(int level);
  static int GetRandomFrameIdLowerThanCurrentLevelForSeed(int seed, int maxLevel);
};
}  // namespace game
