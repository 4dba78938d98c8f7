/*
 * Turns the text of a sheet into one file per rescue level. Each line that is not blank becomes a
 * Row, which splits it into cells and checks them, and Read fills a level from the row. Whatever a
 * cell gets wrong ends in Refuse, whose error names the level and stops the whole run. Levels are
 * written as they are read, so files from earlier lines stay behind when a later line is refused.
 */
#include "RescueSheet.h"

#include <RescueLevel/RescueLevelData.pb.h>
#include <fmt/format.h>

#include <stdexcept>

#include "engine/files/Files.h"
#include "foundation/texts/TextParts.h"
#include "levels/data/ItemTypeService.h"
#include "modes/rescue/layout/RescueLayout.h"

using namespace game;

namespace {
// The order is that of the columns in the sheet. ColumnCount must stay last, since it is the
// number of cells that a line must have.
enum Column { Name, No, Layout, Seconds, Danger, Seed, Outer, Inner, Things, ThrownIn, Rocks, ColumnCount };
constexpr int MatchSize = 3;

// The cells are views into the line and the lookup is a reference, so both the sheet's text and
// the lookup must outlive the row.
struct Row {
  Row(std::string_view line, const LevelDataParserUtil::ItemNameLookup& items)
      : Cells(Split(line, ",")), Lookup(items) {
    if (Cells.size() != ColumnCount) Refuse(fmt::format("it has {} cells, not {}", Cells.size(), int(ColumnCount)));
  }
  // Never returns, so Number needs no value after a failed conversion.
  [[noreturn]] void Refuse(const std::string& reason) const {
    throw std::runtime_error(fmt::format("rescue level {}: {}", Cells[0], reason));
  }
  int Number(Column column) const {
    try {
      return std::stoi(std::string(Cells[column]));
    } catch (const std::exception&) {
      Refuse(fmt::format("{} is no number", Cells[column]));
    }
  }
  void AddItems(Column column, auto& entries) const {
    for (const auto entry : Split(Cells[column], " ")) {
      if (entry.empty()) continue;
      const auto parts = Split(entry, ":");
      const int type = Lookup(std::string(parts[0])), count = parts.size() == 2 ? std::atoi(parts[1].data()) : 0;
      // "Duck:9" passes if Duck is known. "Duck:4" is refused, and so is a bare "Duck", because
      // its count stays 0.
      if (type == ItemTypeService::MissingItemIndex || count < MatchSize || count % MatchSize != 0)
        Refuse(fmt::format("{} is no thing with a count in threes", entry));
      auto& item = *entries.Add();
      item.set_itemtype(type);
      item.set_count(count);
    }
  }
  void AddRocks(auto& entries) const {
    for (const auto entry : Split(Cells[Rocks], " ")) {
      if (entry.empty()) continue;
      int type = 0, weight = 0;
      float scale = 0;
      // All three values must be there: "1:3:0.9" gives type 1, weight 3 and scale 0.9, while
      // "1:3" fills only two and is refused. The copy is needed because sscanf wants a zero at the
      // end.
      if (std::sscanf(std::string(entry).c_str(), "%d:%d:%f", &type, &weight, &scale) != 3)
        Refuse(fmt::format("{} is no kind of rock with weight and scale", entry));
      auto& rock = *entries.Add();
      rock.set_rocktype(type);
      rock.set_weight(weight);
      rock.set_scale(scale);
    }
  }

  const std::vector<std::string_view> Cells;
  const LevelDataParserUtil::ItemNameLookup& Lookup;
};

Data::RescueLevel::RescueLevelData Read(const Row& row) {
  Data::RescueLevel::RescueLevelData level;
  level.set_name(std::string(row.Cells[Name]));
  level.set_no(row.Number(No));
  const auto layout = RescueLevelDataUtils::ParseLayoutType(std::string(row.Cells[Layout]));
  if (layout == RescueLevelLayoutType::None) row.Refuse("nobody knows its layout");
  level.set_layouttype(int(layout));
  level.set_duration(row.Number(Seconds));
  level.set_dangertype(row.Number(Danger));
  level.set_levelstartseed(row.Number(Seed));
  level.set_outerbackgroundtype(row.Number(Outer));
  level.set_gameplaybackgroundtype(row.Number(Inner));
  row.AddItems(Things, *level.mutable_items());
  row.AddItems(ThrownIn, *level.mutable_itemstospawn());
  row.AddRocks(*level.mutable_rocktypes());
  return level;
}
}  // namespace

void MakeRescueLevels(std::string_view sheet, const LevelDataParserUtil::ItemNameLookup& lookup,
                      const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder);
  auto lines = Split(sheet, "\n");
  lines.erase(lines.begin());  // the titles of the columns
  for (const auto line : lines) {
    if (WithoutBlanks(line).empty()) continue;
    // The temporary row lives until Read has returned, and the level keeps copies of its texts.
    const auto level = Read(Row(WithoutBlanks(line), lookup));
    if (!engine::WriteFile(folder / (level.name() + ".rlvl"), level.SerializeAsString()))
      throw std::runtime_error("rescue levels cannot be written to " + folder.string());
  }
}
