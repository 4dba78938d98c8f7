#pragma once
#include <vector>

#include "engine/core/Routine.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace game {
// Rewards pop up one after another, hang in front of the home screen for a moment, and fly to where they are counted:
//   co_await ShopClaimAnimation::Play(rewards);
// It ends when all have arrived. Until then nothing can be touched, and no popup comes.
class ShopClaimAnimation {
 public:
  static Routine Play(std::vector<RewardData> rewards);
  // The same on the home page, without waiting for the end.
  static void ChangeToHomePageAndPlayClaimAnimation(std::vector<RewardData> rewards);
};
}  // namespace game
