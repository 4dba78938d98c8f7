#include "levels/data/LevelDataUtils.h"

#include <LevelBaseData.pb.h>
#include <LevelData.pb.h>
#include <fmt/format.h>

#include <array>

namespace game {
namespace {
struct Difficulty {
  std::string_view Word, Name;
};
constexpr std::array Difficulties = {Difficulty{"none", "Medium"},          Difficulty{"hard", "Hard"},
                                     Difficulty{"superhard", "Super Hard"}, Difficulty{"ultrahard", "Ultra Hard"},
                                     Difficulty{"veryeasy", "Very Easy"},   Difficulty{"easy", "Easy"},
                                     Difficulty{"medium", "Medium"}};

// Ten times what the board can hold.
constexpr long MostItems = 10'000;

template <class Sizes, class Items>
std::string FindFault(std::string_view what, const Sizes& sizes, const Items& items, long& total) {
  if (sizes.size() != items.size()) return fmt::format("{} {} for {} sizes", items.size(), what, sizes.size());
  for (int i = 0; i < items.size(); ++i) {
    if (items[i].count() < 0 || sizes[i] < 0) return fmt::format("a negative count among the {}", what);
    total += std::max(items[i].count(), sizes[i]);
    if (total > MostItems) return fmt::format("more than {} items", MostItems);
  }
  return "";
}
}  // namespace

std::string LevelDataUtils::GetLevelFileName(long levelDataNo, int variant) {
  return fmt::format("Level{:04}_{:02}.lvl", levelDataNo, variant);
}

std::string LevelDataUtils::GetDynamicLevelFileName(int levelDataNo) {
  return fmt::format("Level{:04}.lvl", levelDataNo);
}

std::string LevelDataUtils::GetSuperBallLevelFileName(int variant) {
  return fmt::format("SuperBallLevel_{}.lvl", variant);
}

int LevelDataUtils::GetDifficultyIndex(std::string_view word) {
  for (size_t i = 0; i < Difficulties.size(); ++i)
    if (Difficulties[i].Word == word) return int(i);
  return 0;
}

std::string_view LevelDataUtils::GetLevelDifficultyName(int difficulty) {
  return Difficulties[difficulty > 0 && difficulty < int(Difficulties.size()) ? size_t(difficulty) : 0].Name;
}

std::string LevelDataUtils::FindFault(const LevelBaseData& base, const LevelData& variant) {
  if (variant.goals().empty()) return "no goals";
  long total = 0;
  if (auto fault = game::FindFault("goals", base.goalmaxsizes(), variant.goals(), total); !fault.empty()) return fault;
  return game::FindFault("board entries", base.boardmaxsizes(), variant.board(), total);
}
}  // namespace game
