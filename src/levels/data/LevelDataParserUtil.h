#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {
struct LevelSheet;

// Turns the sheet in which levels are designed into level files. Every operation answers with nothing when the sheet
// breaks a rule, and the log says which; files are written only when the whole sheet is sound.
class LevelDataParserUtil {
 public:
  // The id of an item name, -2 for a name that no item has.
  using ItemNameLookup = std::function<int(const std::string&)>;

  static constexpr size_t LevelNo = 0, LevelName = 1, Duration = 2, Ease = 3, Difficulty = 4, Seed = 5, GoalStart = 6,
                          BoardStart = 18;
  static constexpr size_t MaxGoalCount = 6, MaxBoardCount = 20;

  // Writes the levels of a sheet into a folder and answers with the number of the last one, -1 when there was none.
  static std::optional<int> ParseLevels(std::string_view sheet, const std::filesystem::path& folder,
                                        const ItemNameLookup& lookup);
  static std::optional<int> ParseSuperBallTutorialLevel(std::string_view sheet, const std::filesystem::path& folder,
                                                        const ItemNameLookup& lookup);

  // The two steps of `ParseLevels`.
  static std::optional<LevelSheet> ReadLevels(std::string_view sheet, const ItemNameLookup& lookup);
  static bool WriteLevels(const LevelSheet& sheet, const std::filesystem::path& folder);
};
}  // namespace game
