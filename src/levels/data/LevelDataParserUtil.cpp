#include "levels/data/LevelDataParserUtil.h"

#include <fmt/format.h>

#include <fstream>
#include <limits>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "foundation/Namespace.h"
#include "foundation/texts/TextForm.h"
#include "levels/data/CsvParserUtil.h"
#include "levels/data/LevelDataUtils.h"
#include "levels/data/LevelSheet.h"

namespace game {
using Tokens = CsvParserUtil::Tokens;
using Json = nlohmann::ordered_json;

namespace {
constexpr auto StartFailNumberKey = "start_try_number", SeedSelectionKey = "seed_selection", SeedListKey = "seed_list";
constexpr int SuperBallLevelNo = std::numeric_limits<int>::max();

// Ends the reading of a row; the log says why, and the sheet is refused.
struct BrokenRow : std::runtime_error {
  using runtime_error::runtime_error;
};

int Number(std::string_view text) {
  const auto number = ParseInt(text);
  if (!number) throw BrokenRow(fmt::format("'{}' is no number", text));
  return *number;
}

// "0012_01" is variant 1 of level 12. The super ball has a single level, whatever stands before the "_".
int ParseVariant(std::string_view name) {
  const size_t line = name.find('_');
  const int variant = line == name.npos ? -1 : Number(name.substr(line + 1, name.find('_', line + 1) - line - 1));
  if (variant < 0) throw BrokenRow("no variant is given");
  return variant;
}
int ParseLevelNo(std::string_view name) {
  return Number(name.substr(0, name.find('_')));
}

template <class Sizes>
void ReadSizes(const Tokens& cells, size_t start, size_t most, std::string_view fault, Sizes& sizes) {
  for (size_t i = 0; i < most && !cells[start + 2 * i + 1].empty(); ++i) {
    const int size = Number(cells[start + 2 * i + 1]);
    if (size < 3 || size % 3 != 0) throw BrokenRow(std::string(fault));
    sizes.Add(size);
  }
}

LevelBaseData ParseLevelBase(const Tokens& cells, int levelNo) {
  LevelBaseData base;
  base.set_no(levelNo);
  ReadSizes(cells, LevelDataParserUtil::GoalStart, LevelDataParserUtil::MaxGoalCount, "Unexpected base goal count!",
            *base.mutable_goalmaxsizes());
  ReadSizes(cells, LevelDataParserUtil::BoardStart, LevelDataParserUtil::MaxBoardCount, "Unexpected base board count!",
            *base.mutable_boardmaxsizes());
  return base;
}

// A name that starts with "!" stands for a group of items, of which some are drawn when the level is loaded.
void FillLevelItemData(LevelItemData& entry, const std::string& name, int count, bool groupMarks,
                       const LevelDataParserUtil::ItemNameLookup& lookup) {
  entry.set_count(count);
  if (groupMarks && name.starts_with('!'))
    entry.set_data(name.substr(1));
  else
    entry.set_itemtype(lookup(name));
}

int GetSeedSelectionIndex(const Json& rule) {
  const auto selection = rule.find(SeedSelectionKey);
  if (selection == rule.end() || *selection == "random") return 0;
  if (*selection == "sequential") return 1;
  throw BrokenRow("Unexpected seed selection");
}

int NumberIn(const Json& value) {
  return Number(value.is_string() ? value.get<std::string>() : value.dump());
}

void ReadSeedRules(const std::string& cell, LevelData& variant) {
  const Json rules = Json::parse(cell, nullptr, false);
  if (!rules.is_array()) return;
  for (const Json& rule : rules) {
    auto& read = *variant.add_seedrules();
    read.set_startfailno(NumberIn(rule.at(StartFailNumberKey)));
    read.set_seedselection(GetSeedSelectionIndex(rule));
    for (const Json& seed : rule.at(SeedListKey)) {
      read.add_seeds(NumberIn(seed.is_array() ? seed.at(0) : seed));
      read.add_seedweights(seed.is_array() ? NumberIn(seed.at(1)) : 1);
    }
  }
}

LevelData ParseLevelVariant(const Tokens& cells, int levelNo, const LevelDataParserUtil::ItemNameLookup& lookup) {
  using Util = LevelDataParserUtil;
  LevelData variant;
  variant.set_no(levelNo);
  variant.set_name(cells[Util::LevelName]);
  variant.set_duration(Number(cells[Util::Duration]));
  variant.set_ease(Number(cells[Util::Ease]));
  variant.set_difficulty(LevelDataUtils::GetDifficultyIndex(cells[Util::Difficulty]));
  for (size_t i = 0; i < Util::MaxGoalCount && !cells[Util::GoalStart + 2 * i].empty(); ++i) {
    const size_t cell = Util::GoalStart + 2 * i;
    FillLevelItemData(*variant.add_goals(), cells[cell], std::max(3, Number(cells[cell + 1])), false, lookup);
  }
  for (size_t i = 0; i < Util::MaxBoardCount && !cells[Util::BoardStart + 2 * i].empty(); ++i) {
    const size_t cell = Util::BoardStart + 2 * i;
    FillLevelItemData(*variant.add_board(), cells[cell], Number(cells[cell + 1]), true, lookup);
  }
  ReadSeedRules(cells[Util::Seed], variant);
  return variant;
}

// The variants of a level end with the first one that lasts for all later tries.
bool TestLevels(const LevelSheet& sheet) {
  std::vector<const LevelData*> variants;
  for (const auto& row : sheet.Rows)
    if (row.Variant != 0) variants.push_back(&row.Data);
  auto variant = variants.begin();
  for (const auto& row : sheet.Rows) {
    if (row.Variant != 0) continue;
    for (int position = 1;; ++position, ++variant) {
      if (variant == variants.end()) {
        Log::Error("There is no variant that lasts for all later tries! Level: {}", row.LevelNo);
        return false;
      }
      if (const auto fault = LevelDataUtils::FindBrokenRule(row.Base, **variant); !fault.empty()) {
        Log::Error("{} Level: {}_{}", fault, (*variant)->no(), position);
        return false;
      }
      if ((*variant)->ease() <= 0) break;
    }
    ++variant;
  }
  return true;
}

std::optional<LevelSheet> Read(std::string_view text, const LevelDataParserUtil::ItemNameLookup& lookup,
                               bool isSuperBall) {
  LevelSheet sheet;
  for (bool isHeader = true; !text.empty(); isHeader = false) {
    std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(text.size(), line.size() + 1));
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (isHeader) continue;
    const Tokens cells = CsvParserUtil::Parse(line);
    if (cells[LevelDataParserUtil::LevelName].empty()) continue;
    try {
      const std::string& name = cells[LevelDataParserUtil::LevelNo];
      const int levelNo = isSuperBall ? SuperBallLevelNo : ParseLevelNo(name);
      const int variant = ParseVariant(name);
      sheet.Rows.push_back({levelNo, variant, {}, {}});
      if (variant == 0)
        sheet.Rows.back().Base = ParseLevelBase(cells, levelNo);
      else
        sheet.Rows.back().Data = ParseLevelVariant(cells, levelNo, lookup);
      Log::Info("Level {:04}_{:02} parsed successfully!", levelNo, variant);
    } catch (const std::exception& error) {
      Log::Error("Can't parse level {}! Error: {}", cells[LevelDataParserUtil::LevelNo], error.what());
      return {};
    }
  }
  const std::string_view what = isSuperBall ? "Super ball tutorial level" : "Level";
  Log::Info("{} parsing completed!", what);
  if (!TestLevels(sheet)) return {};
  Log::Info("{} testing completed!", what);
  return sheet;
}

bool Write(const LevelSheet& sheet, const std::filesystem::path& folder, bool isSuperBall) {
  for (const auto& row : sheet.Rows) {
    const std::string name = isSuperBall ? LevelDataUtils::GetSuperBallLevelFileName(row.Variant)
                                         : LevelDataUtils::GetLevelFileName(std::abs(long(row.LevelNo)), row.Variant);
    const std::string bytes = row.Variant == 0 ? row.Base.SerializeAsString() : row.Data.SerializeAsString();
    // Most levels are as they were, and replacing a thousand files can take a disk seconds.
    if (ReadFile(folder / name) == bytes) continue;
    std::ofstream file(folder / name, std::ios::binary);
    if (!(file << bytes).flush()) {
      Log::Error("Can't write {}!", (folder / name).string());
      return false;
    }
    Log::Info("{} written to {}!", name, (folder / name).string());
  }
  return true;
}

std::optional<int> Convert(std::string_view text, const std::filesystem::path& folder,
                           const LevelDataParserUtil::ItemNameLookup& lookup, bool isSuperBall) {
  const auto sheet = Read(text, lookup, isSuperBall);
  if (!sheet || !Write(*sheet, folder, isSuperBall)) return {};
  return sheet->Rows.empty() ? -1 : sheet->Rows.back().LevelNo;
}
}  // namespace

std::optional<int> LevelDataParserUtil::ParseLevels(std::string_view sheet, const std::filesystem::path& folder,
                                                    const ItemNameLookup& lookup) {
  return Convert(sheet, folder, lookup, false);
}

std::optional<int> LevelDataParserUtil::ParseSuperBallTutorialLevel(std::string_view sheet,
                                                                    const std::filesystem::path& folder,
                                                                    const ItemNameLookup& lookup) {
  return Convert(sheet, folder, lookup, true);
}

std::optional<LevelSheet> LevelDataParserUtil::ReadLevels(std::string_view sheet, const ItemNameLookup& lookup) {
  return Read(sheet, lookup, false);
}

bool LevelDataParserUtil::WriteLevels(const LevelSheet& sheet, const std::filesystem::path& folder) {
  return Write(sheet, folder, false);
}
}  // namespace game
