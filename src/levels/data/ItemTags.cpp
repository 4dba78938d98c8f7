/*
 * Puts real item types in the place of tag groups, which are board entries of type 0 with a text.
 * ResolveItemTags reads each group, searches the items that fit and lets Board fill a copy of the
 * level with random picks. The same seed gives the same level only while the order of the items
 * and the number and order of the draws stay as they are. ReplacePackTag is separate: it changes a
 * level in place and picks by the level number, without random draws.
 */
#include "levels/data/ItemTags.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>

#include "engine/core/Log.h"
#include "foundation/Namespace.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "levels/data/LevelPair.h"

namespace game {
namespace {
bool Contains(const auto& list, const auto& wanted) {
  return std::ranges::find(list, wanted) != list.end();
}

using Row = ItemTypeTable::Pair;

// What a level writes in place of an item type.
struct Group {
  std::vector<std::string> Search, Exclude;
  std::vector<int> Ratios;
};

// Reads "large&round|food:2:1" as Search {large, round}, Exclude {food} and Ratios {2, 1}. A ratio
// that is no number or lies outside 1 to 10000 makes the whole group unreadable.
std::optional<Group> ReadGroup(std::string_view text) {
  constexpr int highestRatio = 10'000;
  const auto parts = Split(text, ":");
  const auto tags = Split(parts[0], "|");
  Group group;
  for (const auto tag : Split(tags[0], "&")) group.Search.emplace_back(tag);
  group.Exclude.assign(tags.begin() + 1, tags.end());
  for (size_t i = 1; i < parts.size(); ++i) {
    const auto ratio = ParseInt(parts[i]);
    if (!ratio || *ratio < 1 || *ratio > highestRatio) return {};
    group.Ratios.push_back(*ratio);
  }
  return group;
}

// A board in the making: every item type has one entry.
class Board {
 public:
  Board(LevelPair& level, const ItemTags& items)
      : _sizes(*level.Base.mutable_boardmaxsizes()), _entries(*level.Variant.mutable_board()), _items(items) {
    // Both lists are emptied and filled again in step: the size at an index belongs to the entry
    // at the same index. The level must outlive the board, which only refers to it.
    _sizes.Clear();
    _entries.Clear();
  }
  void Add(int type, int count, int extraSize) {
    int i = 0;
    while (i < _entries.size() && _entries[i].itemtype() != type) ++i;
    if (i == _entries.size()) {
      _entries.Add()->set_itemtype(type);
      _sizes.Add(0);
    }
    // Equal types are merged. Type 5 added with count 6 and extra size 3, then with 3 and 0, ends
    // with count 9 and size 12.
    _entries[i].set_count(_entries[i].count() + count);
    _sizes[i] += count + extraSize;
    const ItemCsvData* item = _items.Find(type);
    LogManager::LogInfo(LogTag::Level, "Added {} x{}", item ? item->ItemName : "_Missing", count);
  }
  // False if a group finds too few types.
  bool AddGroup(const Group& group, std::vector<const Row*> candidates, int count, IRandom& random) {
    const auto pick = [&] { return candidates.begin() + random.Next(0, int(candidates.size())); };
    // Without ratios each match of three draws its own type, and a type may come up again. A count
    // of 9 means three draws; a remainder below three adds no items.
    if (group.Ratios.empty()) {
      if (candidates.empty() && count >= 3) return false;
      for (int matches = count / 3; matches > 0; --matches) Add((*pick())->first, 3, 0);
      return true;
    }
    // Each ratio needs a type of its own, as a picked candidate is erased below.
    if (candidates.size() < group.Ratios.size()) return false;
    int allRatios = std::accumulate(group.Ratios.begin(), group.Ratios.end(), 0), left = count;
    // Each ratio takes its part of what is left, rounded up to whole matches, and then leaves the
    // sum. With ratios 2:1 and a count of 12, the first share is 8 and becomes 9; the second is
    // all of the remaining 3.
    for (const int ratio : group.Ratios) {
      // Single precision on purpose: another rounding would give another level.
      const int share = int(std::ceil(float(ratio) / float(allRatios) * float(left)));
      // Shares of 1 to 3 become 3, and 4 becomes 6.
      const int wholeMatches = std::max(0, (share + 2) / 3 * 3);
      const auto picked = pick();
      Add((*picked)->first, wholeMatches, 0);
      candidates.erase(picked);
      allRatios -= ratio;
      left -= wholeMatches;
    }
    return true;
  }
  // Room that a group keeps free for the other variants stands behind the last entry.
  bool AddRoom(int size) {
    // There may be no entry yet: a first group with a count of 1 or 2 makes no match, and the
    // level then fails. The last entry need not be of this group, since Add also merges into
    // earlier ones.
    if (_sizes.empty()) return false;
    _sizes[_sizes.size() - 1] += size;
    return true;
  }
  // A group that has a count of 0 in this variant still keeps the size from the base, under type
  // -1.
  void AddEmpty(int size) {
    _entries.Add()->set_itemtype(-1);
    _sizes.Add(size);
  }

 private:
  google::protobuf::RepeatedField<int>& _sizes;
  google::protobuf::RepeatedPtrField<LevelItemData>& _entries;
  const ItemTags& _items;
};

// A missing tag reads as empty, so items without a colour tag count as having the same colour.
std::string_view TagAt(const ItemCsvData& item, size_t position) {
  return position < item.Tags.size() ? std::string_view(item.Tags[position]) : "";
}
}  // namespace

ItemTags::ItemTags(const ItemTypeTable& items, std::function<bool(const std::string&)> hasPack)
    : _hasPack(std::move(hasPack)) {
  // Search results and Find point into this list, so it must not change after construction.
  for (const Row& row : items) _items.push_back(row);
}

std::vector<const Row*> ItemTags::SearchItemsByTags(const std::vector<std::string>& tags,
                                                    const std::vector<std::string>& excludedTags,
                                                    const std::vector<int>& excludedTypes) const {
  std::vector<const Row*> found;
  for (const Row& row : _items) {
    const auto hasTag = [&](const std::string& tag) { return Contains(row.second.Tags, tag); };
    // An item needs all the wanted tags and none of the excluded ones. Its first tag is what
    // _hasPack is asked about, so the check for an empty list has to come before it.
    if (!row.second.Tags.empty() && std::ranges::all_of(tags, hasTag) && std::ranges::none_of(excludedTags, hasTag) &&
        !Contains(excludedTypes, row.first) && _hasPack(row.second.Tags[0]))
      found.push_back(&row);
  }
  return found;
}

std::optional<LevelPair> ItemTags::ResolveItemTags(const LevelBaseData& base, const LevelData& variant,
                                                   IRandom& random) const {
  // Board empties these copies, so the loop below reads from the arguments.
  LevelPair resolved{base, variant};
  Board board(resolved, *this);
  std::vector<int> goals;
  // Types that are goals are kept out of the search, so that no group adds to their number.
  for (const auto& goal : variant.goals()) goals.push_back(goal.itemtype());
  for (int i = 0; i < variant.board_size(); ++i) {
    const LevelItemData& entry = variant.board(i);
    // Base and variant must belong together, as the size at i is meant for the entry at i. A size
    // of 12 and a count of 9 leave room for 3.
    const int unused = base.boardmaxsizes(i) - entry.count();
    if (entry.itemtype() != 0) {
      board.Add(entry.itemtype(), entry.count(), unused);
      continue;
    }
    const auto group = ReadGroup(entry.data());
    // One group that cannot be filled fails the whole level, so the caller does not get half a
    // board.
    if (!group ||
        !board.AddGroup(*group, SearchItemsByTags(group->Search, group->Exclude, goals), entry.count(), random) ||
        (entry.count() != 0 && !board.AddRoom(unused))) {
      Log::Error("There are too few items for '{}' in level {}", entry.data(), variant.name());
      return {};
    }
    if (entry.count() == 0) board.AddEmpty(base.boardmaxsizes(i));
  }
  return resolved;
}

bool ItemTags::ReplacePackTag(LevelData& variant, const std::string& packTag, int currentLevel) const {
  constexpr int mostItems = 15;
  constexpr size_t color = ItemTypeParserUtil::ColorTagIndex;
  std::vector<LevelItemData*> entries;
  // Goals come before the board and so have the first choice of replacements.
  for (auto& goal : *variant.mutable_goals()) entries.push_back(&goal);
  for (auto& entry : *variant.mutable_board()) entries.push_back(&entry);
  std::vector<int> used;
  for (const auto* entry : entries) used.push_back(entry->itemtype());

  // Only large items from outside the pack that the level does not use yet can step in.
  auto left = SearchItemsByTags({"large"}, {packTag}, used);
  std::map<std::string_view, std::vector<const Row*>> leftByColor;
  bool hasChanged = false;
  for (auto* entry : entries) {
    const ItemCsvData* item = Find(entry->itemtype());
    if (!item || TagAt(*item, 0) != packTag) continue;
    // If the items run out, the entries replaced so far stay changed, and the answer is true if
    // there was one.
    if (left.empty()) {
      Log::Warning("No item is left to replace {} in level {}", item->ItemName, variant.name());
      break;
    }
    const auto [sameColor, isFirst] = leftByColor.try_emplace(TagAt(*item, color));
    // The list of a colour is made when it is first needed, from what is left by then.
    if (isFirst)
      std::ranges::copy_if(left, std::back_inserter(sameColor->second),
                           [&](const Row* row) { return TagAt(row->second, color) == sameColor->first; });
    // The same colour is preferred, but another is better than none. Level 17 with 5 candidates
    // takes the one at index 2, so a retry with the same items at hand gives the same result.
    const auto& from = sameColor->second.empty() ? left : sameColor->second;
    const Row* picked = from[size_t(currentLevel) % from.size()];
    // The lists by colour are copies, so the picked item has to leave them as well as `left`, or
    // two entries could get the same type.
    std::erase(left, picked);
    for (auto& [name, rows] : leftByColor) std::erase(rows, picked);
    entry->set_itemtype(picked->first);
    // A count of 21 is lowered to 15, and a smaller one stays.
    entry->set_count(std::min(entry->count(), mostItems));
    entry->clear_data();
    hasChanged = true;
  }
  return hasChanged;
}

const ItemCsvData* ItemTags::Find(int itemType) const {
  const auto found = std::ranges::find(_items, itemType, &Row::first);
  return found == _items.end() ? nullptr : &found->second;
}
std::vector<const Row*> ItemTags::FindCandidates(std::string_view group) const {
  // An unreadable group gives an empty list, just like one without matches. Goals are not excluded
  // here, so there can be more candidates than in a level.
  const auto read = ReadGroup(group);
  return read ? SearchItemsByTags(read->Search, read->Exclude, {}) : std::vector<const Row*>();
}
}  // namespace game
