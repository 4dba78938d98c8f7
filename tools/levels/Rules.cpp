/*
 * Prepares and checks the level sheet before it ships. LeaveOutLaterPacks rewrites the groups of
 * early levels, and FindBrokenRules walks the rows in order, checks their numbering and runs the
 * fault finders on each variant together with its base. Each finder returns a text that is empty
 * if all is well and otherwise names the first fault it meets, so a variant can get one line from
 * each of them.
 */
#include "Rules.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "Packs.h"
#include "engine/drawing/Mesh.h"
#include "engine/files/Files.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "levels/data/ItemTags.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelDataUtils.h"
#include "levels/data/LevelPair.h"

namespace game {
namespace {
// Level 200 lies just before the first pack at 201, so raising LastStandIn by one stops the build.
// This works only while the earliest pack stands first in Packs.
static_assert(LastStandIn < Packs[0].FirstLevel, "some players have no later pack");

// The first lesson has three goals, the first of them three hammers, and so few things that they lie side by side.
constexpr int Hammer = 853, Hammers = 3, FirstLessonGoals = 3, FirstLessonItems = 30;

std::string FindFault(const LevelPair& level, const ItemTags& tags) {
  const LevelData& variant = level.Variant;
  if (auto trap = LevelDataUtils::FindTrap(variant); !trap.empty()) return trap;
  for (const auto* entries : {&variant.goals(), &variant.board()})
    for (const auto& entry : *entries) {
      if (entry.itemtype() < 0) return "there is an unknown item";
      // Counts of 3 and 6 pass, while 0 and 4 are reported.
      if (entry.count() < 3 || entry.count() % 3 != 0)
        return fmt::format("{} is no whole number of matches", entry.count());
    }
  // The fixed seed gives the same verdict on each run.
  TarvoXorShiftRandom random(1);
  return tags.ResolveItemTags(level.Base, variant, random) ? "" : "a group finds too few items";
}

// Finds a thing that the player cannot know yet.
std::string FindEarlyThing(const LevelPair& level, const ItemTags& tags) {
  std::vector<const ItemCsvData*> things;
  for (const auto* entries : {&level.Variant.goals(), &level.Variant.board()})
    for (const auto& entry : *entries) {
      if (const ItemCsvData* item = tags.Find(entry.itemtype())) things.push_back(item);
      // A group may pick any of its candidates, so each of them must be known to the player by
      // this level.
      if (entry.itemtype() == ItemTypeService::GroupItemIndex)
        for (const auto* row : tags.FindCandidates(entry.data())) things.push_back(&row->second);
    }
  // A Pineapple is reported at level 260 and allowed from 261 on, its own first level rather than
  // that of a pack.
  for (const ItemCsvData* item : things)
    if (FirstLevelOf(*item) > level.Base.no())
      return fmt::format("{} comes with level {}", item->ItemName, FirstLevelOf(*item));
  return "";
}

// Counts the triangles of a level, since all its things are drawn in every frame.
class Weights {
 public:
  Weights(const ItemTypeTable& items, const std::filesystem::path& meshes) {
    for (const auto& [id, item] : items) {
      const auto file = engine::ReadFile(meshes / (item.ItemName + ".mesh"));
      const auto mesh = file ? engine::Mesh::Load(*file) : std::nullopt;
      if (!mesh) throw std::runtime_error(item.ItemName + " has no mesh");
      // Three indices make a triangle, so 900 indices and 300 for the rim count as 400 triangles.
      _triangles[id] = int(mesh->Indices.size() + mesh->Rim.size()) / 3;
      // Each item adds its share of the mean at once, so the mean is right only after the last
      // item.
      _mean += double(_triangles[id]) / double(items.Count());
    }
  }
  std::string FindFault(const LevelData& variant) const {
    constexpr int most = 210'000;  // for a cheap phone
    double triangles = 0;
    for (const auto* entries : {&variant.goals(), &variant.board()})
      for (const auto& entry : *entries) {
        // Types without a mesh of their own, such as groups, weigh the mean for each thing: nine
        // things at a mean of 500 add 4500.
        const auto known = _triangles.find(entry.itemtype());
        triangles += entry.count() * (known == _triangles.end() ? _mean : known->second);
      }
    return triangles > most
               ? fmt::format("{:.0f} triangles are too much for a cheap phone; simpler things have less", triangles)
               : "";
  }

 private:
  std::map<int, int> _triangles;
  double _mean = 0;  // for the things of groups, which are picked on each try
};

std::string FindFirstLessonFault(const LevelPair& level) {
  int items = 0;
  for (const int size : level.Base.goalmaxsizes()) items += size;
  for (const int size : level.Base.boardmaxsizes()) items += size;
  // The number of goals is tested first, so goals(0) is not read from an empty list.
  if (level.Variant.goals_size() < FirstLessonGoals || level.Variant.goals(0).itemtype() != Hammer ||
      level.Variant.goals(0).count() != Hammers)
    return "the first lesson wants three hammers and two other goals";
  return items > FirstLessonItems ? "the first lesson wants all items side by side" : "";
}
}  // namespace

void LeaveOutLaterPacks(LevelSheet& sheet, const ItemTypeTable& items) {
  const ItemTags tags(items, [](auto&) { return true; });
  for (auto& row : sheet.Rows)
    for (auto& entry : *row.Data.mutable_board()) {
      if (entry.itemtype() != ItemTypeService::GroupItemIndex) continue;
      for (const Pack& pack : Packs) {
        const auto isOfPack = [&](const auto* item) { return item->second.Tags[0] == pack.Tag; };
        std::string& group = *entry.mutable_data();
        // The pack's tag goes before the colon, or to the end if there is none: "fruit:2" becomes
        // "fruit|seaside:2" at level 100. A group that finds nothing of the pack stays as it is.
        if (pack.FirstLevel > row.LevelNo && std::ranges::any_of(tags.FindCandidates(group), isOfPack))
          group.insert(std::min(group.find(':'), group.size()), fmt::format("|{}", pack.Tag));
      }
    }
}

std::vector<std::string> FindBrokenRules(const LevelSheet& sheet, const ItemTypeTable& items,
                                         const std::filesystem::path& meshes) {
  const ItemTags tags(items, [](auto&) { return true; });
  const Weights weights(items, meshes);
  std::vector<std::string> broken;
  int level = 0, variant = 0;
  bool isComplete = true;
  LevelPair pair;
  for (const auto& row : sheet.Rows) {
    const auto complain = [&](std::string_view fault) {
      if (!fault.empty()) broken.push_back(fmt::format("Level {:04}_{:02}: {}", row.LevelNo, row.Variant, fault));
    };
    if (row.Variant == 0) {
      if (row.LevelNo != ++level) complain(fmt::format("level {} should stand here", level));
      if (!isComplete) complain("the level before has no variant that lasts");
      // Counting goes on from the number found, so a gap is reported once: after level 5, level 7
      // brings a complaint about 6, and level 8 is fine again.
      level = row.LevelNo;
      variant = 0;
      isComplete = false;
      pair.Base = row.Base;
      continue;
    }
    // Variants count up from 1 and end with the first whose ease is 0. Whatever follows that one
    // before the next base row is out of place.
    if (row.LevelNo != level || row.Variant != ++variant || isComplete) complain("this variant is out of place");
    isComplete = row.Data.ease() == 0;
    pair.Variant = row.Data;
    complain(FindFault(pair, tags));
    complain(weights.FindFault(pair.Variant));
    if (level == 1) complain(FindFirstLessonFault(pair));
    complain(FindEarlyThing(pair, tags));
  }
  if (level < LastStandIn) broken.push_back(fmt::format("Level {} is missing", LastStandIn));
  return broken;
}
}  // namespace game
