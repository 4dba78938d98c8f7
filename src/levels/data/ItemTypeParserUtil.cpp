#include "levels/data/ItemTypeParserUtil.h"

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "foundation/Namespace.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "levels/data/CsvParserUtil.h"

namespace game {
namespace {
constexpr size_t CsvItemIdPosition = 0, CsvItemNamePosition = 1;
constexpr size_t SheetItemIdPosition = 0, SheetItemNamePosition = 2, SheetPackNamePosition = 3;
}  // namespace

std::string ItemCsvData::ToString() const {
  return fmt::format("{},{}", ItemName, fmt::join(Tags, ","));
}

ItemTypeTable ItemTypeParserUtil::ParseCsvToDictionary(std::string_view text) {
  ItemTypeTable table;
  for (std::string_view row : Split(text, "\n")) {
    // A table that went through another system's editor must not end up with the size "large\r".
    if (row.ends_with('\r')) row.remove_suffix(1);
    if (row.empty()) continue;
    const auto cells = CsvParserUtil::Parse(row);
    const auto id = ParseInt(cells[CsvItemIdPosition]);
    if (!id) {
      Log::Error("Can't parse online sheet CSV, this row has no number: {}", row);
      continue;
    }
    ItemCsvData item{cells[CsvItemNamePosition], {}};
    for (size_t column = 0; column < TagColumnNames.size(); ++column)
      if (const auto& tag = cells[CsvItemNamePosition + 1 + column]; !tag.empty()) item.Tags.push_back(tag);
    table.Add(*id, std::move(item));
  }
  return table;
}

std::optional<ItemTypeTable> ItemTypeParserUtil::ParseConfigCsvToDictionary(std::string_view text,
                                                                            std::vector<std::string>& messages) {
  ItemTypeTable table;
  const auto rows = Split(text, "\r\n");
  for (size_t row = 1; row < rows.size(); ++row) {
    const auto cells = CsvParserUtil::Parse(rows[row]);
    const auto id = ParseInt(cells[SheetItemIdPosition]);
    if (!id) {
      Log::Error("Can't parse local csv, row {} has no number: {}", row, rows[row]);
      return {};
    }
    ItemCsvData item{cells[SheetItemNamePosition], {}};
    for (size_t column = 0; column < TagColumnNames.size(); ++column) {
      const size_t position = SheetPackNamePosition + column;
      if (!cells[position].empty())
        item.Tags.push_back(cells[position]);
      else if (column != Color2TagIndex)
        messages.push_back(fmt::format("Required tag '{}' does not exist for item: {}, index: {}",
                                       TagColumnNames[column], item.ItemName, position));
    }
    table.Add(*id, std::move(item));
  }
  return table;
}

std::optional<std::vector<std::string>> ItemTypeParserUtil::ExpandTagsToColumns(const std::vector<std::string>& tags) {
  if (tags.size() + 1 < TagColumnNames.size() || tags.size() > TagColumnNames.size()) return {};
  auto columns = tags;
  if (columns.size() < TagColumnNames.size()) columns.insert(columns.begin() + Color2TagIndex, "");
  return columns;
}

std::string ItemTypeParserUtil::ConvertToCsv(const ItemTypeTable& table) {
  std::string text;
  for (const auto& [id, item] : table) text += fmt::format("{},{}\n", id, item.ToString());
  return text;
}
}  // namespace game
