#include "Curve.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "Trial.h"

namespace game {
namespace {
constexpr int Attempts = 60, LevelsInRow = 20;

struct Judged {
  int Label;
  double Things, Kinds, Clock;
  double QuickLeft, SteadyLeft;  // shares of the clock
  double Wins, SlowWins, SlowLastWins;
  double Tries, SlowTries;  // until the level is won
};
constexpr std::array Labels = {"relief", "plain", "hard", "super hard", "ultra hard"};
constexpr double NeverWon = 99;

Judged Judge(std::span<const LevelSheet::Row> rows, bool isAfterHill, const Tester& tester) {
  const LevelData& first = rows[1].Data;
  const int difficulty = int(first.difficulty());
  Judged judged{};
  judged.Label = difficulty == 0 && isAfterHill ? 0 : 1 + difficulty;
  judged.Clock = first.duration();
  for (const auto* entries : {&first.goals(), &first.board()}) {
    judged.Kinds += entries->size();
    for (const auto& entry : *entries) judged.Things += entry.count();
  }
  const auto play = [&](const LevelData& variant, const Player& player) {
    return tester.Play({rows[0].Base, variant}, variant.duration(), player, Attempts);
  };
  const auto left = [&](const Player& player) {
    const Trial trial = play(first, player);
    return trial.Seconds.empty() ? 0 : 1 - trial.MedianSeconds() / first.duration();
  };
  judged.QuickLeft = left(Quick);
  judged.SteadyLeft = left(Steady);
  // Goes on until the variant that lasts.
  const auto countTries = [&](const Player& player, double& firstWins, double& lastWins) {
    double tries = 0, stillThere = 1;
    for (const auto& row : rows.subspan(1)) {
      lastWins = play(row.Data, player).Won;
      if (&row == &rows[1]) firstWins = lastWins;
      for (int i = 0; i < row.Data.ease(); ++i) tries += std::exchange(stillThere, stillThere * (1 - lastWins));
    }
    return std::min(NeverWon, tries + stillThere / std::max(lastWins, 1e-3));
  };
  double lastWins = 0;
  judged.Tries = countTries(Ordinary, judged.Wins, lastWins);
  judged.SlowTries = countTries(Slow, judged.SlowWins, judged.SlowLastWins);
  return judged;
}

struct Column {
  const char* Title;
  double Judged::* Value;
};
}  // namespace

void PrintCurve(const LevelSheet& sheet, const ItemTypeTable& items) {
  const Tester tester(items);
  std::vector<Judged> levels;
  bool isAfterHill = false;
  for (auto first = sheet.Rows.begin(); first != sheet.Rows.end();) {
    const auto end = std::find_if(first + 1, sheet.Rows.end(), [](const auto& row) { return row.Variant == 0; });
    levels.push_back(Judge({first, end}, isAfterHill, tester));
    isAfterHill = levels.back().Label > 1;
    first = end;
  }

  constexpr std::array digits = {Column{"quick: time left", &Judged::QuickLeft},
                                 Column{"steady: time left", &Judged::SteadyLeft},
                                 Column{"ordinary: wins", &Judged::Wins}, Column{"slow: wins", &Judged::SlowWins},
                                 Column{"after losses", &Judged::SlowLastWins}};
  fmt::print("One digit for each level: 9 means 90% and more.\n\n{:9}", "");
  for (const Column& column : digits) fmt::print(" {:{}}", column.Title, LevelsInRow);
  for (size_t row = 0; row < levels.size(); row += LevelsInRow) {
    const size_t end = std::min(row + LevelsInRow, levels.size());
    fmt::print("\n{:>9}", fmt::format("{}-{}", row + 1, end));
    for (const Column& column : digits) {
      std::string line;
      for (size_t i = row; i < end; ++i) line += char('0' + std::clamp(int(levels[i].*column.Value * 10), 0, 9));
      fmt::print(" {:{}}", line, LevelsInRow);
    }
  }

  constexpr std::array means = {Column{"things", &Judged::Things},       Column{"kinds", &Judged::Kinds},
                                Column{"clock", &Judged::Clock},         Column{"steady left", &Judged::SteadyLeft},
                                Column{"ordinary wins", &Judged::Wins},  Column{"tries", &Judged::Tries},
                                Column{"slow tries", &Judged::SlowTries}};
  fmt::print("\n\n{:10} {:>6}", "on average", "levels");
  for (const Column& column : means) fmt::print(" {:>13}", column.Title);
  for (size_t label = 0; label < Labels.size(); ++label) {
    const auto count = std::ranges::count(levels, int(label), &Judged::Label);
    fmt::print("\n{:10} {:6}", Labels[label], count);
    for (const Column& column : means) {
      double sum = 0;
      for (const Judged& level : levels) sum += level.Label == int(label) ? level.*column.Value : 0;
      fmt::print(" {:13.2f}", sum / double(std::max<long>(1, count)));
    }
  }
  fmt::print("\n");
}
}  // namespace game
