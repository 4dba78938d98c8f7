#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/containers/BiDictionary.h"

namespace game {
// One kind of thing that lies on the board.
struct ItemCsvData {
  std::string ItemName;
  // Up to six, in the order of the tag columns. The first names the item pack, the last the size.
  std::vector<std::string> Tags;

  const std::string& GetKey() const { return ItemName; }
  std::string ToString() const;
};

// Item types by number and by name.
using ItemTypeTable = BiDictionary<int, ItemCsvData>;

// Reads and writes the table of item types.
class ItemTypeParserUtil {
 public:
  static constexpr std::array TagColumnNames = {"category1", "category2", "color1", "color2", "shape", "size"};
  static constexpr size_t ColorTagIndex = 2, Color2TagIndex = 3;

  // The table that the game starts with. A row that cannot be read is logged and left out.
  static ItemTypeTable ParseCsvToDictionary(std::string_view text);
  // The sheet in which the table is edited. Nothing, with an error in the log, when any row cannot be read; `messages`
  // names each tag that is missing.
  static std::optional<ItemTypeTable> ParseConfigCsvToDictionary(std::string_view text,
                                                                 std::vector<std::string>& messages);
  // The tags by column, where the optional second colour may be missing.
  static std::optional<std::vector<std::string>> ExpandTagsToColumns(const std::vector<std::string>& tags);
  static std::string ConvertToCsv(const ItemTypeTable& table);
};
}  // namespace game
