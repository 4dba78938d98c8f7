/*
 * Goes through the line once, collects characters into a cell and closes it at each comma outside
 * quotes.
 */
#include "levels/data/CsvParserUtil.h"

#include "engine/core/Log.h"
#include "foundation/Namespace.h"

namespace game {
const std::string& CsvParserUtil::Tokens::operator[](size_t index) const {
  static const std::string empty;
  return index < _cells.size() ? _cells[index] : empty;
}

CsvParserUtil::Tokens CsvParserUtil::Parse(std::string_view line) {
  Tokens tokens;
  std::string cell;
  bool insideQuotes = false;
  const auto follows = [&](size_t i, char wanted) { return i + 1 < line.size() && line[i + 1] == wanted; };
  for (size_t i = 0; i < line.size(); ++i) {
    const bool isLast = i + 1 == line.size();
    if (line[i] == '"') {
      // A doubled quote stands for one quote character.
      if (follows(i, '"')) {
        cell += '"';
        ++i;
      } else if (insideQuotes && (isLast || follows(i, ','))) {
        insideQuotes = false;
      } else {
        Log::Error("Invalid Csv Text, Unknown quote position at {} for text: {}", i, line);
      }
    } else if (line[i] == ',' && !insideQuotes) {
      tokens._cells.push_back(std::move(cell));
      // A moved-from string has unspecified content, so it is cleared before reuse.
      cell.clear();
      // Skips the opening quote, so x,"a,b",y gives the three cells x and a,b and y.
      insideQuotes = follows(i, '"');
      if (insideQuotes) ++i;
    } else {
      cell += line[i];
    }
  }
  if (!cell.empty()) tokens._cells.push_back(std::move(cell));
  return tokens;
}
}  // namespace game
