#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "levels/data/ItemTypeParserUtil.h"
#include "levels/data/LevelMessages.h"

namespace game {
class IRandom;
struct LevelPair;

// Finds item types by their tags, and puts concrete types where a level names only tags: "food&red|fruit:2:1" is food
// that is red and no fruit, of two kinds, with twice as many of the first.
class ItemTags {
 public:
  // Only types of packs that the player has are found.
  ItemTags(const ItemTypeTable& items, std::function<bool(const std::string& packId)> hasPack);

  // The level with an item type for each group. Nothing, with an error in the log, when a group finds too few. Which
  // types it draws follows from the generator's state alone.
  std::optional<LevelPair> ResolveItemTags(const LevelBaseData& base, const LevelData& variant, IRandom& random) const;
  // Puts large items of other packs where this pack's items are, of the same colour where there are some. Tells whether
  // anything changed.
  bool ReplacePackTag(LevelData& variant, const std::string& packTag, int currentLevel) const;

  const ItemCsvData* Find(int itemType) const;  // null for an unknown type
  using Row = ItemTypeTable::Pair;
  // All that a group such as "food&red|fruit:2:1" may draw.
  std::vector<const Row*> FindCandidates(std::string_view group) const;

 private:
  // In the order of the table, on which the layout of every level with groups rests.
  std::vector<const Row*> SearchItemsByTags(const std::vector<std::string>& tags,
                                            const std::vector<std::string>& excludedTags,
                                            const std::vector<int>& excludedTypes) const;

  std::vector<Row> _items;
  std::function<bool(const std::string&)> _hasPack;
};
}  // namespace game
