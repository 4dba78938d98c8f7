#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "foundation/data/CollectionBadgeDictionary.h"
#include "foundation/texts/TextForm.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
class IRandom;

// Which badges of the card collection a bot shows: few at first, and more from day to day, as it is with players.
class BotProfileBadgeData {
 public:
  // 0: none.
  int GetBadgeForBot(int seed, int daysPassedSinceCurrentCollectionStart) const;
  static std::shared_ptr<BotProfileBadgeData> Read(const std::string& path);

 private:
  // From that day on; in percent.
  using ChanceByDay = std::vector<std::pair<int, float>>;
  static float ChanceAt(const ChanceByDay& chances, int day);

  float _pastCollectionsStage1Percent = 0, _pastCollectionsStage2Percent = 0;
  ChanceByDay _currentCollectionStage1Percents, _currentCollectionStage2Percents;
  std::shared_ptr<CollectionBadgeDictionary> _dictionary;
};

// How simulated opponents look. The same seed gives the same one on every device, so nobody has to store them:
//   const int seed = BotProfileRandomUtil::CreateSeed(eventId, stage, i);
//   const ProfileViewModel look = BotProfileRandomUtil::GetRandomProfile(seed,
//   InventoryService::Instance().CurrentLevel());
class BotProfileRandomUtil {
 public:
  template <class... V>
  static int CreateSeed(const V&... values) {
    return SeedOf(((TextOf(values) + "_") + ...));
  }
  // Shows a frame that can be earned below `maxLevel`, mostly one of the first.
  static ProfileViewModel GetRandomProfile(int seed, int maxLevel);
  // For a few opponents who stand side by side: takes the next avatar that nobody has yet.
  static ProfileViewModel TryGetRandomProfileExcludingAvatars(int seed, int maxLevel,
                                                              const std::vector<int>& excludedAvatarIds);

 private:
  static int SeedOf(const std::string& text);
  // The later an item stands in the list, the more often it is taken.
  static int SelectWithWeightedRandom(const std::vector<int>& items, IRandom& random);
};
}  // namespace game
