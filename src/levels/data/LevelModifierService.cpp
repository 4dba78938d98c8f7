/*
 * Stores changes to single levels and applies them when a level is prepared.
 * ConsumeLevelModificationData merges a change into the row of its level in LevelModificationDao,
 * TryModifyLevel turns that row into a new duration and new item counts, and
 * TryDeleteLevelModification removes it once its reasons are gone. Each reason is one bit of
 * ModifierTypes. Item counts change in steps of three, so a count that was a whole number of
 * matches remains one.
 */
#include "levels/data/LevelModifierService.h"

#include <LevelBaseData.pb.h>
#include <LevelData.pb.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "database/dao/LevelModificationDao.h"
#include "foundation/logging/LogManager.h"
#include "levels/data/ItemTypeService.h"
#include "player/InventoryService.h"

namespace game {
namespace {
// The place of a tag is the number of its reason, matching the bit that BitOf sets. A new reason
// needs its tag at the same place.
constexpr std::array ReasonTags = {"W", "P", "T0", "T1", "S", "S"};
unsigned BitOf(LevelModifierReason reason) {
  return 1u << int(reason);
}

// Ratios come from the server. No level is worth more than a tenfold change.
float Sane(float ratio) {
  // A ratio of 25 becomes 10. NaN and infinity become 0, which changes nothing, and so cannot
  // reach the comparisons and roundings below.
  return std::isfinite(ratio) ? std::clamp(ratio, -10.f, 10.f) : 0;
}

// Entries of one size, the first to change in front.
using Bucket = std::vector<LevelItemData*>;

// Groups and special items have no size and stay as they are.
std::array<Bucket, 3> SortBySize(LevelData& variant) {
  // This is also the order in which DeleteMatches and AddMatches serve the sizes. The size is
  // taken from an item's last tag.
  constexpr std::array order = {"medium", "large", "small"};
  // The buckets point into the variant's board, so entries must not be added to or removed from
  // the board while they are in use.
  std::array<Bucket, 3> buckets;
  for (auto& entry : *variant.mutable_board())
    if (const ItemCsvData* item = ItemTypeService::Instance().GetItemData(entry.itemtype());
        item && !item->Tags.empty())
      if (const auto size = std::ranges::find(order, item->Tags.back()); size != order.end())
        buckets[size_t(size - order.begin())].push_back(&entry);
  return buckets;
}

// An entry keeps at least one item: 4 falls to 1, while 3 is left alone. The first call takes from
// the entry that comes first on the board; sorting afterwards brings the largest to the front for
// the next call.
bool TryDeleteItemMatch(Bucket& bucket) {
  if (bucket.empty() || bucket[0]->count() < 4) return false;
  bucket[0]->set_count(bucket[0]->count() - 3);
  // The largest first, equal ones in the order they had. (The library's stable sort does not compile without a
  // warning.)
  const auto isLarger = [](auto* a, auto* b) { return a->count() > b->count(); };
  // An insertion sort: each entry is rotated to its place among those before it. Counts 6, 9, 6
  // become 9, 6, 6, and the two sixes keep their order.
  for (auto entry = bucket.begin(); entry != bucket.end(); ++entry)
    std::rotate(std::upper_bound(bucket.begin(), entry, *entry, isLarger), entry, entry + 1);
  return true;
}

// Takes one match from each size in turn, so four matches come from medium, large, small and
// medium if all have enough. A round without any deletion ends the loop, so fewer matches than
// asked for may go.
void DeleteMatches(std::array<Bucket, 3>& buckets, int matches) {
  for (bool hasDeleted = true; hasDeleted && matches > 0;) {
    hasDeleted = false;
    for (Bucket& bucket : buckets)
      if (matches > 0 && TryDeleteItemMatch(bucket)) {
        --matches;
        hasDeleted = true;
      }
  }
}

void AddMatches(std::array<Bucket, 3>& buckets, int matches) {
  // Without this the loop below would not end, as no bucket could take a match.
  if (std::ranges::all_of(buckets, &Bucket::empty)) return;
  for (size_t pass = 0; matches > 0; ++pass)
    for (Bucket& bucket : buckets)
      if (matches > 0 && !bucket.empty()) {
        // Each pass moves on to the next entry of a bucket. With two medium entries, one large and
        // no small, five matches go to the first medium, large, second medium, large and first
        // medium.
        LevelItemData& entry = *bucket[pass % bucket.size()];
        entry.set_count(entry.count() + 3);
        --matches;
      }
}
}  // namespace

void LevelModifierService::Initialize() {
  LevelModificationDao::Instance().TryDeleteNotAvailableLevelModifications(InventoryService::Instance().CurrentLevel());
}

// Repeated changes to a level do not add up; the larger value of each kind wins. With 10 seconds
// stored, a request for 5 leaves 10, and only its reason is added.
void LevelModifierService::ConsumeLevelModificationData(int levelIndex, int extraTimeInSeconds,
                                                        LevelModifierReason reason, float extraDurationRatio,
                                                        float decreaseItemRatio, int minLevelDuration,
                                                        int maxItemCount) {
  extraDurationRatio = Sane(extraDurationRatio);
  decreaseItemRatio = Sane(decreaseItemRatio);
  auto& table = LevelModificationDao::Instance();
  auto stored = table.FindByPrimaryKey(levelIndex);
  const bool isNew = !stored;
  if (isNew) {
    table.TryDeleteNotAvailableLevelModifications(InventoryService::Instance().CurrentLevel());
    // A new row starts with the given values and not with zeros, because the maximum below would
    // otherwise lift a negative ratio to 0.
    stored = std::make_shared<LevelModificationEntity>(LevelModificationEntity{.Id = levelIndex,
                                                                               .ExtraTimeInSeconds = extraTimeInSeconds,
                                                                               .ExtraDurationRatio = extraDurationRatio,
                                                                               .DecreaseItemRatio = decreaseItemRatio});
  }
  stored->ExtraTimeInSeconds = std::max(stored->ExtraTimeInSeconds, extraTimeInSeconds);
  stored->ExtraDurationRatio = std::max(stored->ExtraDurationRatio, extraDurationRatio);
  stored->DecreaseItemRatio = std::max(stored->DecreaseItemRatio, decreaseItemRatio);
  stored->ModifierTypes |= BitOf(reason);
  // The limits of the first change stay in force for later ones, except that DynamicSuperBall
  // replaces them.
  if (isNew || reason == LevelModifierReason::DynamicSuperBall) {
    stored->MinLevelDuration = minLevelDuration;
    stored->MaxItemCount = maxItemCount;
  }
  table.InsertOrUpdateEntity(stored);
}

bool LevelModifierService::IsLevelModified(int levelIndex) const {
  return LevelModificationDao::Instance().FindByPrimaryKey(levelIndex) != nullptr;
}

std::string LevelModifierService::TryGetLevelModifierTags(int levelIndex) const {
  std::string tags;
  if (const auto change = LevelModificationDao::Instance().FindByPrimaryKey(levelIndex))
    for (size_t bit = 0; bit < ReasonTags.size(); ++bit)
      if (change->ModifierTypes & (1u << bit)) tags += ReasonTags[bit];
  return tags;
}

bool LevelModifierService::TryModifyLevel(LevelData& variant, LevelBaseData& base, int levelIndex) const {
  const auto found = LevelModificationDao::Instance().FindByPrimaryKey(levelIndex);
  if (!found) return false;
  const LevelModificationEntity& change = *found;

  // Rounded to steps of five seconds; a half goes to the even step.
  const long oldDuration = variant.duration();
  // A ratio of 0.25 on 50 seconds is 12.5 seconds or 2.5 steps, which becomes 2 steps and thus 10
  // seconds.
  const long ratioTime = std::lround(std::nearbyint(change.ExtraDurationRatio * float(oldDuration) / 5)) * 5;
  // The larger of the two counts, not their sum. A negative ratio therefore shortens the level
  // only if the extra time is negative too.
  const long duration = oldDuration + std::max<long>(ratioTime, change.ExtraTimeInSeconds);
  // Capped by the old duration, so the minimum cannot lengthen a level: one of 40 seconds with a
  // minimum of 60 may stay at 40. It also keeps the lower bound of the clamp below the upper one.
  const long shortest = std::min<long>(change.MinLevelDuration, oldDuration);
  if (duration < shortest)
    LogManager::LogWarning(
        LogTag::Level, "Level duration was set to minimum value of {} seconds due to level modification.", shortest);
  variant.set_duration(int(std::clamp<long>(duration, shortest, std::numeric_limits<int>::max())));

  int items = 0;
  for (const auto& entry : variant.board()) items += entry.count();
  // A ratio of 0.25 on 60 items takes away 5 matches. A negative ratio gives a negative number,
  // which means matches to add.
  const int fewerMatches = int(std::nearbyint(change.DecreaseItemRatio * float(items) / 3));
  auto buckets = SortBySize(variant);
  if (change.DecreaseItemRatio > 0) {
    DeleteMatches(buckets, fewerMatches);
    // The sizes in base can stay, since the counts have only fallen.
    return true;
  }
  // With 90 items, 15 matches to add and a limit of 120, the level would have 135 items and 15 too
  // many. That is 5 matches, so 10 are added. The division rounds up, so a single item too many
  // already costs a match.
  const int tooMany = std::max(0, items - 3 * fewerMatches - change.MaxItemCount);
  AddMatches(buckets, -fewerMatches - (tooMany + 2) / 3);
  // Sizes grow with the counts and are not lowered, so no entry exceeds its size. The base must
  // already have a size for every board entry.
  for (int i = 0; i < variant.board_size(); ++i)
    base.set_boardmaxsizes(i, std::max(base.boardmaxsizes(i), variant.board(i).count()));
  return true;
}

bool LevelModifierService::TryDeleteLevelModification(int levelIndex, const std::vector<LevelModifierReason>& reasons) {
  auto& table = LevelModificationDao::Instance();
  const auto found = table.FindByPrimaryKey(levelIndex);
  if (!found) return false;
  // Works on a copy. If the row has reasons 0 and 2 and only 2 is given, reason 0 is left over and
  // the stored row stays as it was.
  unsigned left = found->ModifierTypes;
  for (const auto reason : reasons) left &= ~BitOf(reason);
  if (left != 0) return false;
  table.DeleteEntity(found);
  return true;
}
}  // namespace game
