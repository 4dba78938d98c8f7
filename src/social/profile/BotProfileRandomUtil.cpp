/*
 * Works out the avatar, frame and badge of a bot from one number. SeedOf turns a text into that
 * number, GetRandomProfile draws frame and avatar from one generator, and BotProfileBadgeData
 * draws the badge from a second one started with the same seed. The badge also depends on the day
 * of the current collection, so it can change while the seed stays the same.
 */
#include "social/profile/BotProfileRandomUtil.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <limits>

#include "collection/season/CollectionService.h"
#include "engine/files/Resources.h"
#include "foundation/data/ServerJson.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "foundation/logging/LogManager.h"
#include "social/profile/MilestoneFrames.h"
#include "social/profile/ProfileRandomUtil.h"
#include "system/DeviceUtils.h"
#include "system/ResourcesService.h"

namespace game {
std::shared_ptr<BotProfileBadgeData> BotProfileBadgeData::Read(const std::string& path) {
  auto data = std::make_shared<BotProfileBadgeData>();
  const auto json = ServerJson::Parse(Resources::Instance().ReadText(path).value_or(""));
  if (json.IsMissing()) {
    LogManager::LogError(LogTag::Profile, "Invalid JSON passed to BotProfileBadgeData!");
    // Without a dictionary this object answers 0 for every bot.
    return data;
  }
  const auto chancesOf = [current = json["current_collection"]](const char* key) {
    ChanceByDay chances;
    for (const ServerJson& entry : current[key].Elements())
      chances.emplace_back(entry["day"].Integer(), float(entry["percent"].Number()));
    return chances;
  };
  data->_pastCollectionsStage1Percent = float(json["past_collections"]["round1_percent"].Number());
  data->_pastCollectionsStage2Percent = float(json["past_collections"]["round2_percent"].Number());
  data->_currentCollectionStage1Percents = chancesOf("round1_daily_completion");
  data->_currentCollectionStage2Percents = chancesOf("round2_daily_completion");
  data->_dictionary = ResourcesService::GetCollectionBadgeDictionary();
  return data;
}

// Takes the last entry that has begun, so the list must be sorted by rising days. With 5 percent
// from day 1 and 10 percent from day 3, day 2 gives 5, day 8 gives 10 and day 0 gives 0.
float BotProfileBadgeData::ChanceAt(const ChanceByDay& chances, int day) {
  float chance = 0;
  for (const auto& [from, percent] : chances) {
    if (from > day) break;
    chance = percent;
  }
  return chance;
}

int BotProfileBadgeData::GetBadgeForBot(int seed, int daysPassedSinceCurrentCollectionStart) const {
  const auto keys = _dictionary ? _dictionary->GetAllCollectionKeysDescending() : std::vector<std::string>();
  if (keys.empty() || keys[0].empty()) return 0;
  TarvoXorShiftRandom random(seed);
  const auto isLucky = [&random](float percent) { return random.Next(0.f, 100.f) <= percent; };
  // The second badge of a collection is rarer, and a bot that has it shows it instead of the first.
  const auto draw = [&](const std::string& key, float firstPercent, float secondPercent) {
    // The second badge is drawn first, and the first one only if that fails. With 10 percent for
    // the second and 30 for the first, about 10 bots in 100 show the second, 27 the first and 63
    // go on without one.
    if (isLucky(secondPercent)) return _dictionary->TryGetBadgeId(key, false);
    return isLucky(firstPercent) ? _dictionary->TryGetBadgeId(key, true) : 0;
  };
  const int day = daysPassedSinceCurrentCollectionStart;
  int badge =
      draw(keys[0], ChanceAt(_currentCollectionStage1Percents, day), ChanceAt(_currentCollectionStage2Percents, day));
  // Goes back through the older collections and stops at the first badge found.
  for (size_t i = 1; badge == 0 && i < keys.size(); ++i)
    if (!keys[i].empty()) badge = draw(keys[i], _pastCollectionsStage1Percent, _pastCollectionsStage2Percent);
  return badge;
}

int BotProfileRandomUtil::SeedOf(const std::string& text) {
  const std::string digits = Sha256Utils::Sha256Sum(text);
  uint32_t seed = 0;
  // Reads the first eight hex digits as four bytes, the lowest byte first. A sum that begins with
  // 010000ff gives ff000001, which is -16777215 as an int and is returned as 16777215.
  for (int byte = 3; byte >= 0; --byte) {
    uint32_t value = 0;
    std::from_chars(&digits[size_t(byte) * 2], &digits[size_t(byte) * 2 + 2], value, 16);
    seed = seed << 8 | value;
  }
  // The smallest int has no positive counterpart.
  return int(seed) == std::numeric_limits<int>::min() ? int(seed) : std::abs(int(seed));
}

int BotProfileRandomUtil::SelectWithWeightedRandom(const std::vector<int>& items, IRandom& random) {
  const int count = int(items.size());
  int place = 0;
  // The item at place n owns n of the numbers. Of three items, 1 takes the first, 2 and 3 the
  // second, 4 to 6 the third: a 5 shrinks to 4, 2 and -1, and ends at place 3. The list must not
  // be empty, which GetRandomProfile checks before it calls.
  for (int left = random.Next(1, count * (count + 1) / 2 + 1); left > 0; left -= place) ++place;
  return items[size_t(place - 1)];
}

ProfileViewModel BotProfileRandomUtil::GetRandomProfile(int seed, int maxLevel) {
  TarvoXorShiftRandom random(seed);
  const auto frames = ProfileRandomUtil::GetAvailableFrameList(maxLevel);
  // Frame and avatar advance the same generator, so swapping these draws would change the look
  // that a seed gives.
  const int frame = frames.empty() ? DefaultFrameId : SelectWithWeightedRandom(frames, random);
  const int avatar = ProfileRandomUtil::GetRandomAvatarIdForRandom(random);
  const int day = CollectionService::Instance().GetDaysPassedSinceCurrentCollectionStart();
  const auto badges = Resources::Instance().Load<BotProfileBadgeData>("Datasets/BotCollectionBadge");
  return {avatar, frame, badges->GetBadgeForBot(seed, day)};
}

ProfileViewModel BotProfileRandomUtil::TryGetRandomProfileExcludingAvatars(int seed, int maxLevel,
                                                                           const std::vector<int>& excludedAvatarIds) {
  ProfileViewModel profile = GetRandomProfile(seed, maxLevel);
  for (int i = 0; i < ProfileRandomUtil::DefaultAvatarCount; ++i) {
    if (std::ranges::count(excludedAvatarIds, profile.AvatarId) == 0) return profile;
    // Steps to the next id and from DefaultAvatarCount back to 1. Frame and badge stay as they
    // were drawn.
    profile.AvatarId = profile.AvatarId % ProfileRandomUtil::DefaultAvatarCount + 1;
  }
  // After a whole round this is the first avatar again.
  LogManager::LogWarning(LogTag::Profile, "All avatars are excluded, returning profile with initial random avatar");
  return profile;
}
}  // namespace game
