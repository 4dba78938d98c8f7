/*
 * Works out from a seed what the opponents look like and how many of them are left after each
 * step. SimulateEvent weighs every step by the difficulty of its level and by the step's own
 * multiplier, draws the final number with CalculateLastStepBotCount, and lets CountPerStep spread
 * the losses between. GenerateBots makes the profiles independently of that. No state is kept, so
 * the results rest on the arguments and, for SimulateEvent, on the level data.
 */
#include "events/treasurecave/TreasureCaveBots.h"

#include <LevelData.pb.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "levels/data/LevelDataService.h"
#include "social/profile/BotProfileRandomUtil.h"
#include "social/profile/ProfileRandomUtil.h"

namespace game {
// Sums of seeds may overflow, and wrap around then.
static int Wrapped(uint64_t sum) {
  // The sum is unsigned because overflow of a signed one is undefined. Only the low 32 bits stay:
  // 4294967301 becomes 5. Negative seeds work too: -1 plus 3 gives 2.
  return int(uint32_t(sum));
}
int TreasureCaveBots::CreateSeed(int eventId, int tryCount, int64_t userId) {
  return Wrapped(uint64_t(eventId) + uint64_t(tryCount) + uint64_t(userId));
}

std::vector<ProfileViewModel> TreasureCaveBots::GenerateBots(int seed, int startLevel, int playerAvatarId) {
  std::vector<ProfileViewModel> bots;
  std::vector<int> excluded{playerAvatarId};
  for (int i = 0; i < InitialBotCount; ++i) {
    // Once the list is as long as the number of default avatars, it starts again with the player's
    // alone, so that there is something left to choose from.
    if (excluded.size() >= size_t(ProfileRandomUtil::DefaultAvatarCount)) excluded = {playerAvatarId};
    bots.push_back(BotProfileRandomUtil::TryGetRandomProfileExcludingAvatars(Wrapped(uint64_t(seed) + uint64_t(i)),
                                                                             startLevel, excluded));
    excluded.push_back(bots.back().AvatarId);
  }
  return bots;
}

int TreasureCaveBots::CalculateLastStepBotCount(int seed, const std::vector<TreasureCaveWinnerData>& weights) {
  int64_t total = 0;
  // Negative weights count as 0, here and in the draw below, which must agree. The sum has 64 bits
  // so that large weights cannot overflow it.
  for (const auto& [count, weight] : weights) total += std::max(weight, 0);
  // With nothing to draw from, or a sum that does not fit the int range of the generator, the
  // fallback applies.
  if (total > 0 && total <= std::numeric_limits<int>::max()) {
    int draw = TarvoXorShiftRandom(seed).Next(0, int(total));
    for (const auto& [count, weight] : weights) {
      // With weights 3 and 1, draws 0 to 2 take the first entry; a draw of 3 is reduced to 0 and
      // takes the second. An entry of weight 0 is never taken.
      if (draw < std::max(weight, 0)) return std::clamp(count, 0, InitialBotCount);
      draw -= std::max(weight, 0);
    }
  }
  return FallbackLastStepBotCount;
}

int TreasureCaveBots::GetLevelDifficultyIndex(int levelDifficulty) {
  static constexpr int indices[] = {2, 3, 4, 5, 0, 1};  // medium, three hard ones, very easy, easy
  // Difficulty 4 gives place 0; an unknown one such as 7 gives place 2, like difficulty 0.
  return levelDifficulty >= 0 && levelDifficulty < int(std::size(indices)) ? indices[levelDifficulty] : indices[0];
}

// Each step takes its share of the opponents who are still to fail.
std::vector<int> TreasureCaveBots::CountPerStep(const std::vector<int64_t>& stepWeights, int lastStepBotCount) {
  std::vector<int> counts;
  int left = InitialBotCount;
  for (auto step = stepWeights.begin(); step != stepWeights.end(); ++step) {
    // The total covers this step and the later ones only, so the last step with a weight has a
    // share of 1 and ends exactly at lastStepBotCount. Example: weights 1, 1 and 19 to remain give
    // 99 - 40 = 59, then 59 - 40 = 19.
    const int64_t total = std::accumulate(step, stepWeights.end(), int64_t(0));
    const float share = total > 0 ? float(*step) / float(total) : 0;
    // Rounding up lets at least one opponent fail at a step that has a share, as long as some are
    // still to fail.
    left -= int(std::ceil(share * float(left - lastStepBotCount)));
    counts.push_back(left);
  }
  return counts;
}
std::vector<int> TreasureCaveBots::SimulateEvent(int seed, const TreasureCaveData& event,
                                                 const std::vector<TreasureCaveWinnerData>& lastStepBotCountWeights,
                                                 int startLevel) {
  std::vector<int64_t> weights;
  for (int step = 0; step < event.TotalStepCount(); ++step) {
    const auto level = LevelDataService::Instance().GetClientLevelDataByIndex(startLevel + step);
    const int difficulty = GetLevelDifficultyIndex(level ? level->difficulty() : 0);
    // Neither list is checked here: TreasureCaveData::IsUsable makes sure that both are long
    // enough.
    weights.push_back(int64_t(event.LevelMultipliers()[size_t(difficulty)]) *
                      event.StepEliminationMultipliers()[size_t(step)]);
  }
  const auto counts = CountPerStep(weights, CalculateLastStepBotCount(seed, lastStepBotCountWeights));
  LogManager::LogInfo(LogTag::TreasureCave, "Bot data created {0}", TextOf(counts));
  return counts;
}
}  // namespace game
