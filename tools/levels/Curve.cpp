/*
 * Estimates how hard the levels of a sheet are by letting simulated players try them, and prints
 * the results. LevelsOf groups the rows into levels, Judge or JudgeByGame plays one level through
 * a Tester and fills a Judged, and PrintMeans averages these for each label. PrintCurve gathers
 * all results before it prints them as rows of digits, while PrintRealCurve plays a sample in the
 * real game and reports each level at once. A Level only refers to rows of the sheet, so the sheet
 * has to outlive it.
 */
#include "Curve.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "Processes.h"
#include "RealGame.h"
#include "Trial.h"

namespace game {
namespace {
constexpr int Attempts = 60, LevelsInRow = 20;
struct Judged {
  int Number, Label;
  double Things, Kinds, Clock;
  double QuickLeft, SteadyLeft;  // shares of the clock
  double Wins, TrayFull, Left, SlowWins, SlowLastWins;
  double Tries, SlowTries;  // until the level is won
};
// Indexed by Level::Label, which is 0 for a relief and otherwise the difficulty plus 1.
constexpr std::array Labels = {"relief", "plain", "hard", "super hard", "ultra hard"};
constexpr double NeverWon = 99;

using Rows = std::span<const LevelSheet::Row>;
struct Level {
  Rows Variants;  // the first row only reserves their room
  int Label;
};
std::vector<Level> LevelsOf(const LevelSheet& sheet) {
  std::vector<Level> levels;
  // A row with Variant 0 begins a level. The search for the next one starts a row further on, and
  // first[1] is read below, so a level needs at least one variant after its first row.
  for (auto first = sheet.Rows.begin(); first != sheet.Rows.end();) {
    const auto end = std::find_if(first + 1, sheet.Rows.end(), [](const auto& row) { return row.Variant == 0; });
    const int difficulty = int(first[1].Data.difficulty());
    const bool isAfterHill = !levels.empty() && levels.back().Label > 1;
    // An easy level right behind a hill is a relief: the difficulties 0, 1, 0, 0 give the labels
    // 1, 2, 0, 1.
    levels.push_back({{first, end}, difficulty == 0 && isAfterHill ? 0 : 1 + difficulty});
    first = end;
  }
  return levels;
}

// What can be said of a level before it is played.
Judged Measure(const Level& level) {
  const LevelData& first = level.Variants[1].Data;
  Judged judged{};
  judged.Number = level.Variants[0].LevelNo;
  judged.Label = level.Label;
  judged.Clock = first.duration();
  for (const auto* entries : {&first.goals(), &first.board()}) {
    // This counts entries, so a kind that is listed twice also counts twice.
    judged.Kinds += entries->size();
    for (const auto& entry : *entries) judged.Things += entry.count();
  }
  return judged;
}
double TimeLeft(const Trial& trial, const LevelData& variant) {
  // A median of 90 seconds on a clock of 120 leaves 0.25. Without any times there is no median to
  // take, and the result is 0.
  return trial.Seconds.empty() ? 0 : 1 - trial.MedianSeconds() / variant.duration();
}

Judged Judge(const Level& level, const Tester& tester) {
  const auto& rows = level.Variants;
  const LevelData& first = rows[1].Data;
  Judged judged = Measure(level);
  const auto play = [&](const LevelData& variant, const Player& player) {
    return tester.Play({rows[0].Base, variant}, variant.duration(), player, Attempts);
  };
  judged.QuickLeft = TimeLeft(play(first, Quick), first);
  judged.SteadyLeft = TimeLeft(play(first, Steady), first);
  // How many tries a player needs, over all variants up to the one that stays.
  const auto countTries = [&](const Player& player, Trial& firstTrial, double& lastWins) {
    // `stillThere` is the share of players who have not won yet.
    double tries = 0, stillThere = 1;
    for (const auto& row : rows.subspan(1)) {
      const Trial trial = play(row.Data, player);
      if (&row == &rows[1]) firstTrial = trial;
      lastWins = trial.Won;
      // Whoever is still there pays one try, and ease() says how many tries the variant lasts. If
      // it lasts 2 and half of the attempts are won, this adds 1 + 0.5 and leaves 0.25 of the
      // players.
      for (int i = 0; i < row.Data.ease(); ++i) tries += std::exchange(stillThere, stillThere * (1 - lastWins));
    }
    // The last variant is played until it is won, which takes 1 / lastWins tries on average: 0.25
    // of the players at 0.8 wins add 0.3125, which makes 1.8125 with the 1.5 from above. The lower
    // limit prevents a division by 0, and the cap keeps a hopeless level from swamping the means.
    return std::min(NeverWon, tries + stillThere / std::max(lastWins, 1e-3));
  };
  double lastWins = 0;
  Trial ordinary, slow;
  judged.Tries = countTries(Ordinary, ordinary, lastWins);
  // The slow player's wins on the last variant go straight into the result; the ordinary player's
  // are not kept.
  judged.SlowTries = countTries(Slow, slow, judged.SlowLastWins);
  judged.Wins = ordinary.Won;
  judged.TrayFull = ordinary.TrayFull;
  judged.Left = TimeLeft(ordinary, first);
  judged.SlowWins = slow.Won;
  return judged;
}

// The real game takes its time, so only the ordinary player tries the first variant, and the slow one the last.
Judged JudgeByGame(const Level& level, const Tester& tester) {
  constexpr int first = 6, last = 2;
  const auto& rows = level.Variants;
  const auto play = [&](const LevelData& variant, const Player& player, int attempts) {
    return tester.Play({rows[0].Base, variant}, variant.duration(), player, attempts);
  };
  // The fields for the quick and the steady player, for SlowWins and for the tries stay 0 here, so
  // they must not be printed for the real game.
  Judged judged = Measure(level);
  const Trial ordinary = play(rows[1].Data, Ordinary, first);
  judged.Wins = ordinary.Won;
  judged.TrayFull = ordinary.TrayFull;
  judged.Left = TimeLeft(ordinary, rows[1].Data);
  judged.SlowLastWins = play(rows.back().Data, Slow, last).Won;
  return judged;
}

// A pointer to a member lets the same loops print whichever number of Judged a table names.
struct Column {
  const char* Title;
  double Judged::* Value;
};
constexpr std::array Means = {
    Column{"things", &Judged::Things},
    Column{"kinds", &Judged::Kinds},
    Column{"clock", &Judged::Clock},
    Column{"ordinary", &Judged::Wins},
    Column{"tray full", &Judged::TrayFull},
    Column{"time left", &Judged::Left},
    Column{"slow at last", &Judged::SlowLastWins},
    Column{"tries", &Judged::Tries},
    Column{"slow tries", &Judged::SlowTries},
};
// These are the columns that JudgeByGame fills. The order of Means matters for this: columns that
// only Judge can fill belong behind the first seven.
constexpr std::span ByGame = std::span(Means).first(7);

void PrintMeans(const std::vector<Judged>& levels, std::span<const Column> columns) {
  fmt::print("\n{:10} {:>6}", "on average", "levels");
  for (const Column& column : columns) fmt::print(" {:>12}", column.Title);
  for (size_t label = 0; label < Labels.size(); ++label) {
    const auto count = std::ranges::count(levels, int(label), &Judged::Label);
    // Labels that no level has are left out, which also prevents a division by 0 below.
    if (count == 0) continue;
    fmt::print("\n{:10} {:6}", Labels[label], count);
    for (const Column& column : columns) {
      double sum = 0;
      for (const Judged& level : levels) sum += level.Label == int(label) ? level.*column.Value : 0;
      fmt::print(" {:12.2f}", sum / double(count));
    }
  }
  fmt::print("\n");
}
}  // namespace

void PrintCurve(const LevelSheet& sheet, const ItemTypeTable& items) {
  const Tester tester(items);
  const auto sketched = LevelsOf(sheet);
  // The digits below are looked up by index, so they count on one result for each level, in the
  // order of the sheet.
  const auto levels = InProcesses<Judged>(int(sketched.size()),
                                          [&] { return [&](int i) { return Judge(sketched[size_t(i)], tester); }; });

  constexpr std::array digits = {Column{"quick: time left", &Judged::QuickLeft},
                                 Column{"steady: time left", &Judged::SteadyLeft},
                                 Column{"ordinary: wins", &Judged::Wins}, Column{"slow: wins", &Judged::SlowWins},
                                 Column{"after losses", &Judged::SlowLastWins}};
  fmt::print("One digit for each level: 9 means 90% and more.\n\n{:9}", "");
  for (const Column& column : digits) fmt::print(" {:{}}", column.Title, LevelsInRow);
  for (size_t row = 0; row < levels.size(); row += LevelsInRow) {
    const size_t end = std::min(row + LevelsInRow, levels.size());
    // These are places in the sheet, counted from 1: 45 levels give 1-20, 21-40 and 41-45.
    fmt::print("\n{:>9}", fmt::format("{}-{}", row + 1, end));
    for (const Column& column : digits) {
      std::string line;
      // Digits are cut off, not rounded: 0.37 gives 3. A full 1 would give 10 and is held at 9,
      // and a value below 0 is shown as 0.
      for (size_t i = row; i < end; ++i) line += char('0' + std::clamp(int(levels[i].*column.Value * 10), 0, 9));
      fmt::print(" {:{}}", line, LevelsInRow);
    }
  }
  fmt::print("\n");
  PrintMeans(levels, Means);
}

void PrintRealCurve(const LevelSheet& sheet, const ItemTypeTable& items, const Sample& sample) {
  const auto all = LevelsOf(sheet);
  std::vector<Level> chosen;
  // First and Last count from 1 and are held within the sheet, and a step below 1 becomes 1, or
  // the loop would not move on. In a sheet of ten levels, First 0, Last 10 and Step 4 choose the
  // levels 1, 5 and 9.
  for (int number = std::max(1, sample.First); number <= std::min(sample.Last, int(all.size()));
       number += std::max(1, sample.Step))
    chosen.push_back(all[size_t(number - 1)]);
  fmt::print("{:17}", "level");
  for (const Column& column : ByGame) fmt::print(" {:>12}", column.Title);
  fmt::print("\n");
  // The header has to be out before the processes start, so that it stands above their lines.
  std::fflush(stdout);
  // Each process prints a level as soon as it has judged it, because the next one takes a while.
  const auto levels = InProcesses<Judged>(int(chosen.size()), [&] {
    // The tester gets only a bare pointer to the game, so the returned function holds on to both.
    // Copies of that function share one game.
    const auto game = std::make_shared<RealGame>();
    return [&, game, tester = Tester(items, game.get())](int i) {
      const Judged level = JudgeByGame(chosen[size_t(i)], tester);
      std::string line = fmt::format("{:6} {:10}", level.Number, Labels[size_t(level.Label)]);
      for (const Column& column : ByGame) line += fmt::format(" {:12.2f}", level.*column.Value);
      // The line is complete before it is printed, so lines from several processes are less likely
      // to mix.
      std::puts(line.c_str());
      std::fflush(stdout);
      return level;
    };
  });
  PrintMeans(levels, ByGame);
}
}  // namespace game
