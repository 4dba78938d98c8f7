#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace game {
// Splits one line of a sheet into its cells.
class CsvParserUtil {
 public:
  // A cell beyond the end reads as empty.
  class Tokens {
   public:
    const std::string& operator[](size_t index) const;
    const std::vector<std::string>& Cells() const { return _cells; }

   private:
    friend class CsvParserUtil;
    std::vector<std::string> _cells;
  };

  // A quoted cell starts right after a comma, so the first cell cannot be quoted, and an empty last cell is left out.
  // Sheets and tables in use rely on both.
  static Tokens Parse(std::string_view line);
};
}  // namespace game
