/*
 * Builds the names of level files, translates difficulty words, and checks a level before it is
 * used. The checks return a text for the first problem they meet and an empty one if there is
 * none. FindFault limits how much a pair may hold, FindBrokenRule compares the counts with the
 * sizes and examines the seed rules, and FindTrap asks whether the goals can be met in the given
 * time. Nothing is kept between calls.
 */
#include "levels/data/LevelDataUtils.h"

#include <LevelBaseData.pb.h>
#include <LevelData.pb.h>
#include <fmt/format.h>

#include <array>
#include <set>

#include "levels/data/ItemTypeService.h"

namespace game {
namespace {
// The place in the table below is the difficulty number. GetDifficultyIndex returns it and
// GetLevelDifficultyName takes it, so reordering the entries would change the meaning of numbers
// already in use.
struct Difficulty {
  std::string_view Word, Name;
};
constexpr std::array Difficulties = {Difficulty{"none", "Medium"},          Difficulty{"hard", "Hard"},
                                     Difficulty{"superhard", "Super Hard"}, Difficulty{"ultrahard", "Ultra Hard"},
                                     Difficulty{"veryeasy", "Very Easy"},   Difficulty{"easy", "Easy"},
                                     Difficulty{"medium", "Medium"}};

// Twice what any level has. With many more a phone would stand still, and again at each try.
constexpr long MostItems = 1'000;
// Counted in bytes, so a name with characters outside ASCII reaches the limit sooner.
constexpr size_t LongestName = 100;
constexpr int LongestDuration = 3'600;  // seconds

// The caller passes the same total for goals and board, so the limit holds for both together: 600
// goal items and 500 on the board are refused, though either list alone would pass. For each entry
// the larger of count and size is added.
template <class Sizes, class Items>
std::string FindFault(std::string_view what, const Sizes& sizes, const Items& items, long& total) {
  if (sizes.size() != items.size()) return fmt::format("{} {} for {} sizes", items.size(), what, sizes.size());
  for (int i = 0; i < items.size(); ++i) {
    // Must come before the sum, or a negative number in both places would make room for more items
    // elsewhere.
    if (items[i].count() < 0 || sizes[i] < 0) return fmt::format("a negative count among the {}", what);
    total += std::max(items[i].count(), sizes[i]);
    if (total > MostItems) return fmt::format("more than {} items", MostItems);
  }
  return "";
}
}  // namespace

// The widths are minimums: 42 and 1 give Level0042_01.lvl, while 12345 keeps its five digits.
std::string LevelDataUtils::GetLevelFileName(long levelDataNo, int variant) {
  return fmt::format("Level{:04}_{:02}.lvl", levelDataNo, variant);
}

std::string LevelDataUtils::GetDynamicLevelFileName(int levelDataNo) {
  return fmt::format("Level{:04}.lvl", levelDataNo);
}

std::string LevelDataUtils::GetSuperBallLevelFileName(int variant) {
  return fmt::format("SuperBallLevel_{}.lvl", variant);
}

// The comparison is exact, so "hard" gives 1 but "Hard" gives 0.
int LevelDataUtils::GetDifficultyIndex(std::string_view word) {
  for (size_t i = 0; i < Difficulties.size(); ++i)
    if (Difficulties[i].Word == word) return int(i);
  return 0;
}

// Numbers outside the table, such as -1 or 7, get the name of entry 0.
std::string_view LevelDataUtils::GetLevelDifficultyName(int difficulty) {
  return Difficulties[difficulty > 0 && difficulty < int(Difficulties.size()) ? size_t(difficulty) : 0].Name;
}

std::string LevelDataUtils::FindFault(const LevelBaseData& base, const LevelData& variant) {
  if (variant.goals().empty()) return "no goals";
  long total = 0;
  // The prefix game:: is needed because the member function of the same name hides the template.
  if (auto fault = game::FindFault("goals", base.goalmaxsizes(), variant.goals(), total); !fault.empty()) return fault;
  return game::FindFault("board entries", base.boardmaxsizes(), variant.board(), total);
}

// The lengths are compared first because the loops below use the same index in both messages. The
// result points to string literals, so it stays valid after the call.
std::string_view LevelDataUtils::FindBrokenRule(const LevelBaseData& base, const LevelData& variant) {
  if (variant.goals_size() != base.goalmaxsizes_size() || variant.board_size() != base.boardmaxsizes_size())
    return "Column sizes are not equal within base and variant!";
  for (int i = 0; i < variant.goals_size(); ++i)
    if (variant.goals(i).count() > base.goalmaxsizes(i)) return "There are more than max goal item count in variant!";
  for (int i = 0; i < variant.board_size(); ++i)
    if (variant.board(i).count() > base.boardmaxsizes(i)) return "There are more than max board item count in variant!";
  std::set<int> starts;
  for (const auto& rule : variant.seedrules()) {
    if (rule.startfailno() < 0) return "There is invalid seed rule in variant! Seed rule start fail is negative!";
    // An ease of 0 sets no upper limit for the start.
    if (variant.ease() != 0 && rule.startfailno() > variant.ease())
      return "There is invalid seed rule in variant! Seed rule start fail is bigger than ease!";
    if (!starts.insert(rule.startfailno()).second)
      return "There is invalid seed rule in variant! Multiple seed rules have same start fail!";
    if (rule.seeds().empty()) return "There is invalid seed rule in variant! No seeds are given!";
    for (const int weight : rule.seedweights())
      if (weight <= 0) return "There is invalid seed rule in variant! There is invalid seed weight!";
  }
  // The set is sorted, so its first element is the smallest start. Starts 3 and 1 pass, 2 and 4 do
  // not, and a start of 0 that passed the test above is refused here. A variant without seed rules
  // is accepted.
  if (!starts.empty() && *starts.begin() != 1)
    return "There is invalid seed rule in variant! There are no seed rules starting with 1!";
  return "";
}

std::string LevelDataUtils::FindTrap(const LevelData& variant) {
  std::set<int> goals;
  long total = 0;
  for (const auto& goal : variant.goals()) {
    if (!ItemTypeService::IsMatchItem(goal.itemtype())) return "a goal names nothing that can be matched";
    if (!goals.insert(goal.itemtype()).second) return "two goals ask for the same item";
    // Items are matched in threes: 3 and 6 pass, 4 does not, and the first test also catches zero
    // and negative counts.
    if (goal.count() < 3 || goal.count() % 3 != 0)
      return fmt::format("a goal of {} is no whole number of matches", goal.count());
    total += goal.count();
  }
  if (goals.empty()) return "there is no goal";
  if (variant.name().size() > LongestName) return "its name is too long";
  // Goals of 30 and 60 need a duration of at least 90. As there is at least one goal of 3 or more
  // here, this also refuses a zero or negative duration.
  if (variant.duration() < total) return "there is no time";  // a second for each thing at least
  return variant.duration() <= LongestDuration ? "" : "it lasts too long";
}
}  // namespace game
