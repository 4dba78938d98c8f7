#pragma once
#include <vector>

#include "events/treasurecave/TreasureCaveData.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
// The 99 opponents in the treasure cave live on the player's device only. On every device the same seed gives the same
// opponents, and as many of them fail at each step.
class TreasureCaveBots {
 public:
  static constexpr int InitialBotCount = 99;
  static constexpr int FallbackLastStepBotCount = 10;
  static constexpr int DifficultyCount = 6;

  // The seed for one try of a player.
  static int CreateSeed(int eventId, int tryCount, int64_t userId);
  // What the opponents look like. Neighbours have different avatars, and none has the player's. `startLevel` is the
  // level with which he has entered the cave.
  static std::vector<ProfileViewModel> GenerateBots(int seed, int startLevel, int playerAvatarId);

  // How many opponents are left after each step.
  static std::vector<int> SimulateEvent(int seed, const TreasureCaveData& event,
                                        const std::vector<TreasureCaveWinnerData>& lastStepBotCountWeights,
                                        int startLevel);
  static int CalculateLastStepBotCount(int seed, const std::vector<TreasureCaveWinnerData>& weights);
  // The same as SimulateEvent, given how hard each step is compared with the others.
  static std::vector<int> CountPerStep(const std::vector<int64_t>& stepWeights, int lastStepBotCount);
  // The place of a level's difficulty among the multipliers.
  static int GetLevelDifficultyIndex(int levelDifficulty);
};
}  // namespace game
