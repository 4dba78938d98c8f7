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

// Chooses the card collection badge that a bot shows. As with players, more bots have one with each day of the season.
class BotProfileBadgeData {
 public:
  // 0 for no badge.
  int GetBadgeForBot(int seed, int daysPassedSinceCurrentCollectionStart) const;
  static std::shared_ptr<BotProfileBadgeData> Read(const std::string& path);

 private:
  // Pairs of a day and the chance in percent from that day on.
  using ChanceByDay = std::vector<std::pair<int, float>>;
  static float ChanceAt(const ChanceByDay& chances, int day);

  float _pastCollectionsStage1Percent = 0, _pastCollectionsStage2Percent = 0;
  ChanceByDay _currentCollectionStage1Percents, _currentCollectionStage2Percents;
  std::shared_ptr<CollectionBadgeDictionary> _dictionary;
};

// How simulated opponents look. The same seed gives the same look on every device, so nobody has to store it:
//   const int seed = BotProfileRandomUtil::CreateSeed(eventId, stage, i);
//   const ProfileViewModel look = BotProfileRandomUtil::GetRandomProfile(seed,
//   InventoryService::Instance().CurrentLevel());
class BotProfileRandomUtil {
 public:
  template <class... V>
  static int CreateSeed(const V&... values) {
    return SeedOf(((TextOf(values) + "_") + ...));
  }
  // The frame is one that unlocks below `maxLevel`, mostly one of the lowest.
  static ProfileViewModel GetRandomProfile(int seed, int maxLevel);
  // For opponents who are shown side by side: takes the next avatar that is not excluded.
  static ProfileViewModel TryGetRandomProfileExcludingAvatars(int seed, int maxLevel,
                                                              const std::vector<int>& excludedAvatarIds);

 private:
  static int SeedOf(const std::string& text);
  // The later an item stands in the list, the more often it is taken.
  static int SelectWithWeightedRandom(const std::vector<int>& items, IRandom& random);
};
}  // namespace game
