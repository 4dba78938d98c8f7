#pragma once
#include <cstdint>
#include <vector>

#include "social/profile/ProfileViewModel.h"

namespace game {
class IRandom;

// Avatars and frames for whoever has chosen none. The same seed gives the same picture on every device.
class ProfileRandomUtil {
 public:
  static constexpr int DefaultAvatarCount = 15;  // those that everybody has, from 1 on

  // Another one with each call.
  static int GetNotSeededRandomAvatarId();
  // The present player's own, as long as he has not chosen one.
  static int GetRandomAvatarIdForUser();
  static int GetRandomAvatarIdForSeed(int seed);
  static int GetRandomAvatarIdForRandom(IRandom& random);
  // What the server's record of a player says, with a picture for whoever has chosen none.
  static ProfileViewModel LookOf(int64_t userId, int avatarId, int frameId, int badgeId);

  // What a player below this level may have earned, the best first; none for level 0.
  static std::vector<int> GetAvailableFrameList(int maxLevel);
  // The best of them, for a player who has chosen none.
  static int GetLastUnlockedProfileFrame(int level);
  static int GetRandomFrameIdLowerThanCurrentLevelForSeed(int seed, int maxLevel);
};
}  // namespace game
