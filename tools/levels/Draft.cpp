#include "Draft.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <map>
#include <optional>
#include <utility>

#include "Trial.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelDataParserUtil.h"
#include "levels/data/LevelSheet.h"

namespace game {
namespace {
using Row = ItemTypeTable::Pair;
constexpr std::string_view FirstPack = "rivetworld";
constexpr size_t FamilyTag = 1, ColorTag = ItemTypeParserUtil::ColorTagIndex;

std::string_view FamilyOf(const Row& row) {
  return row.second.Tags[FamilyTag];
}
std::string_view ColorOf(const Row& row) {
  return row.second.Tags[ColorTag];
}
std::string_view ShapeOf(const Row& row) {
  return row.second.Tags[row.second.Tags.size() - 2];
}
std::string_view SizeOf(const Row& row) {
  return row.second.Tags.back();
}

// What a level is about. `Subject` is the trait that most of its things share, `GoalSize` and `OtherSize` the sizes
// that come first.
struct Theme {
  std::string_view Name;
  std::string_view (*Subject)(const Row&);
  std::string_view GoalSize, OtherSize;
  int FewestGoals, MostGoals;
  double GoalShare;        // of all things
  double KindsFactor;      // against a plain level
  bool HasTwins = false;   // other things look like the goals
  bool HasGroups = false;  // some of the other things are drawn anew on each try
};
constexpr std::array Calm = {
    Theme{"medley", nullptr, "", "", 3, 5, 0.38, 1}, Theme{"family", FamilyOf, "", "", 3, 5, 0.38, 1},
    Theme{"colour", ColorOf, "", "", 3, 4, 0.34, 1}, Theme{"surprise", nullptr, "", "", 3, 4, 0.38, 0.9, false, true},
    Theme{"shape", ShapeOf, "", "", 3, 5, 0.36, 1},  Theme{"crumbs", nullptr, "small", "small", 3, 5, 0.36, 1.1},
};
constexpr std::array Relief = {Theme{"harvest", nullptr, "", "", 2, 2, 0.42, 0.75},
                               Theme{"giants", nullptr, "large", "large", 3, 3, 0.4, 0.75}};
constexpr std::array Peaks = {Theme{"treasure", nullptr, "small", "large", 4, 5, 0.3, 1},
                              Theme{"twins", nullptr, "", "", 4, 5, 0.34, 1.05, true},
                              Theme{"collector", nullptr, "", "", 6, 6, 0.34, 1.1}};

// The first levels suit what they teach: the tray, the clock, the magnet, undo among things that look alike, shuffle
// above small things that lie deep, and freeze where there is much to find.
constexpr std::array First = {Calm[0], Calm[0], Relief[0], Calm[1], Peaks[1], Relief[1], Peaks[0], Calm[2], Calm[5]};

// Every fifth level is a hill, and behind each hill lies a valley.
struct Place {
  double Strain;  // added to that of the level's number
  int Difficulty;
};
Place PlaceOf(int level) {
  if (level % 20 == 0) return {0.2, 3};
  if (level % 10 == 0) return {0.14, 2};
  if (level % 5 == 0) return {0.08, 1};
  constexpr double strain[] = {0, -0.12, -0.06, 0, 0.04};
  return {strain[level % 5], 0};
}
constexpr std::array DifficultyWords = {"none", "hard", "superhard", "ultrahard"};
// By difficulty: the share of the time that an ordinary player has left, and the share of attempts that is won.
constexpr std::array TimeLeft = {0.42, 0.22, 0.17, 0.13};
constexpr std::array Wins = {0.93, 0.85, 0.78, 0.7};
// Beginners have more time; this fades out until the level of that number.
constexpr int LastGrown = 200;
constexpr double BeginnersTime = 0.22, LastBeginner = 60;

struct Entry {
  std::string Name;
  int Count;
};
struct Design {
  int Level;
  Theme About;
  Place At;
  std::vector<Entry> Goals, Board;
  std::vector<Entry> EasierBoard = {};  // of a hard level, for whoever has failed some times
  int Seconds = 0;
};

std::string Cells(const std::vector<Entry>& entries, size_t room, bool named) {
  std::string cells;
  for (size_t i = 0; i < room; ++i)
    cells += i < entries.size() ? fmt::format(",{},{}", named ? entries[i].Name : "", entries[i].Count) : ",,";
  return cells;
}
std::string SheetRow(const Design& design, int variant, int seconds, int tries) {
  const bool isBase = variant == 0;
  std::string row = fmt::format("{:04}_{:02},", design.Level, variant);
  row += isBase ? "room,,,,"
                : fmt::format("{}_{}_{},{},{},{},", design.Level, variant, design.About.Name, seconds, tries,
                              DifficultyWords[size_t(design.At.Difficulty)]);
  row += Cells(design.Goals, LevelDataParserUtil::MaxGoalCount, !isBase) +
         Cells(design.Board, LevelDataParserUtil::MaxBoardCount, !isBase);
  row.erase(row.find_last_not_of(',') + 1);
  return row + "\n";
}
std::string SheetRows(const Design& design) {
  std::string rows = SheetRow(design, 0, 0, 0);
  if (design.At.Difficulty == 0) return rows + SheetRow(design, 1, design.Seconds, 0);
  rows += SheetRow(design, 1, design.Seconds, 2 + design.At.Difficulty);
  Design easier = design;
  easier.Board = design.EasierBoard;
  return rows + SheetRow(easier, 2, (design.Seconds * 6 / 5 + 4) / 5 * 5, 0);
}
// Fewer things, and so many kinds less: the rarest ones become more of the most frequent one.
std::vector<Entry> Thinned(std::vector<Entry> board, size_t fewerKinds) {
  std::vector<std::pair<int, size_t>> byCount;
  for (size_t i = 0; i < board.size(); ++i) {
    if (board[i].Count >= 9) board[i].Count -= 3;
    byCount.emplace_back(board[i].Count, i);
  }
  std::ranges::sort(byCount);
  for (size_t i = 0; i < fewerKinds; ++i) board[byCount[i].second].Name = board[byCount.back().second].Name;
  return board;
}

class Drafter {
 public:
  explicit Drafter(const ItemTypeTable& items);
  Design Draft(int level);

 private:
  struct Thing {
    const Row* Item;
    int FromLevel;       // on which it is seen for the first time
    int LastGoal = -99;  // the level on which it was last looked for
  };
  Theme ThemeOf(int level) const;
  Design Sketch(int level, const Theme& theme, int kinds, int items);
  // Takes out the things that rank highest.
  std::vector<Thing*> Pick(std::vector<Thing*>& from, int count, const std::function<double(const Thing&)>& rank);
  std::string_view PickSubject(const Theme& theme, const std::vector<Thing*>& known, int count);
  std::vector<Entry> Share(int items, int entries, int most, bool isLopsided);
  void AddSurprises(Design& design);
  void MakeEasierBoard(Design& design);
  std::optional<LevelSheet> Read(const Design& design) const;

  const ItemTypeTable& _items;
  const Tester _tester;
  std::vector<Thing> _things;
  TarvoXorShiftRandom _random;
};

// Ten things for the first level, then a new one on each, and later on every second. The next is of a colour that was
// rare so far, so that beginners tell them apart. When all of the first pack are known, those of the later packs come
// one by one for as long as there are levels.
Drafter::Drafter(const ItemTypeTable& items) : _items(items), _tester(items), _random(2024) {
  constexpr int hammer = 853, known = 10, oneByOne = 30, firstOfLaterPacks = 201, apart = 22;
  std::vector<const Row*> left, later;
  for (const Row& row : items)
    if (!row.second.Tags.empty()) (row.second.Tags[0] == FirstPack ? left : later).push_back(&row);
  std::map<std::string_view, int> colors;
  while (!left.empty()) {
    const auto rank = [&](const Row* row) { return colors[ColorOf(*row)] + _random.NextDouble(); };
    std::vector<double> ranks;
    for (const Row* row : left) ranks.push_back(_things.empty() ? row->first != hammer : rank(row));
    const auto next = left.begin() + (std::ranges::min_element(ranks) - ranks.begin());
    ++colors[ColorOf(**next)];
    const int place = int(_things.size()) - known;
    _things.push_back({*next, place < 0 ? 1 : 2 + place + std::max(0, place - oneByOne)});
    left.erase(next);
  }
  // Their numbers follow the packs.
  for (size_t i = 0; i < later.size(); ++i) _things.push_back({later[i], firstOfLaterPacks + int(i) * apart});
}

Theme Drafter::ThemeOf(int level) const {
  const size_t ten = size_t(level / 10), five = size_t(level / 5);
  if (level <= int(First.size())) return First[size_t(level - 1)];
  if (level % 5 == 0) return Peaks[five % Peaks.size()];
  if (level % 5 == 1) return Relief[five % Relief.size()];
  return Calm[(size_t(level - level / 5 * 2) + ten) % Calm.size()];
}

std::vector<Drafter::Thing*> Drafter::Pick(std::vector<Thing*>& from, int count,
                                           const std::function<double(const Thing&)>& rank) {
  std::vector<std::pair<double, Thing*>> ranked;
  for (Thing* thing : from) ranked.emplace_back(rank(*thing) + 10 * _random.NextDouble(), thing);
  std::ranges::sort(ranked, std::greater());
  std::vector<Thing*> picked;
  for (int i = 0; i < std::min(count, int(ranked.size())); ++i) picked.push_back(ranked[size_t(i)].second);
  std::erase_if(from, [&](Thing* thing) { return std::ranges::find(picked, thing) != picked.end(); });
  return picked;
}

// A colour, shape or family that enough of the things have.
std::string_view Drafter::PickSubject(const Theme& theme, const std::vector<Thing*>& known, int count) {
  if (!theme.Subject) return "";
  std::map<std::string_view, int> counts;
  for (const Thing* thing : known) ++counts[theme.Subject(*thing->Item)];
  std::erase_if(counts, [&](auto& entry) { return entry.second < count; });
  return counts.empty() ? "" : std::next(counts.begin(), _random.Next(0, int(counts.size())))->first;
}

// Whole matches for each. Lopsided, the first ones get the large heaps.
std::vector<Entry> Drafter::Share(int items, int entries, int most, bool isLopsided) {
  std::vector<Entry> shared(size_t(entries), Entry{"", 3});
  for (int left = items / 3 - entries, tries = 0; left > 0 && tries < 1000; ++tries) {
    int place = _random.Next(0, entries);
    if (isLopsided) place = std::min(place, _random.Next(0, entries));
    Entry& entry = shared[size_t(place)];
    if (entry.Count >= most) continue;
    entry.Count += 3;
    --left;
  }
  return shared;
}

Design Drafter::Sketch(int level, const Theme& theme, int kinds, int items) {
  Design design{level, theme, PlaceOf(level), {}, {}};
  // More of them on later levels, except where few goals are the point.
  const int more = theme.MostGoals > 3 ? std::min(level, LastGrown) / 80 : 0;
  const int goals =
      level == 1 ? 3 : std::min({_random.Next(theme.FewestGoals, theme.MostGoals + 1) + more, 2 + level, 6});

  std::vector<Thing*> left;
  for (Thing& thing : _things)
    if (thing.FromLevel <= level) left.push_back(&thing);
  const auto subject = PickSubject(theme, left, goals + 3);
  const auto fits = [&](const Thing& thing) { return !subject.empty() && theme.Subject(*thing.Item) == subject; };

  // What is new on this level is what the player looks for.
  const auto picked = Pick(left, goals, [&](const Thing& thing) {
    // The hammer, the first of all, is what the first lesson shows.
    return 200 * (level == 1 && &thing == &_things[0]) + 100 * (thing.FromLevel == level) + 40 * fits(thing) +
           30 * (SizeOf(*thing.Item) == theme.GoalSize) + 2 * std::min(level - thing.LastGoal, 15);
  });
  const int others = std::min(kinds - goals, int(LevelDataParserUtil::MaxBoardCount));
  auto board = Pick(left, others * 2 / 3, [&](const Thing& thing) {
    double rank = 40 * fits(thing) + 30 * (SizeOf(*thing.Item) == theme.OtherSize);
    if (theme.HasTwins)
      for (const Thing* goal : picked)
        rank +=
            15 * (ColorOf(*goal->Item) == ColorOf(*thing.Item)) + 10 * (ShapeOf(*goal->Item) == ShapeOf(*thing.Item));
    return rank;
  });
  const auto rest = Pick(left, others - int(board.size()), [](const Thing&) { return 0; });
  board.insert(board.end(), rest.begin(), rest.end());

  const int goalItems = std::max(3 * goals, int(items * (level == 1 ? 0.6 : theme.GoalShare)) / 3 * 3);
  const int most = std::clamp(items / 7, 9, 24);
  design.Goals = Share(goalItems, goals, most, false);
  design.Board = Share(items - goalItems, int(board.size()), most, true);
  // The first lesson is about all hammers that there are.
  if (level == 1) design.Goals.back().Count += std::exchange(design.Goals[0].Count, 3) - 3;
  for (size_t i = 0; i < design.Goals.size(); ++i) design.Goals[i].Name = picked[i]->Item->second.ItemName;
  for (size_t i = 0; i < design.Board.size(); ++i) design.Board[i].Name = board[i]->Item->second.ItemName;
  if (theme.HasGroups) AddSurprises(design);
  design.EasierBoard = design.Board;
  return design;
}

// The larger heaps become three kinds of one family, which the game draws on each try.
void Drafter::AddSurprises(Design& design) {
  std::map<std::string_view, int> families;
  for (const Thing& thing : _things)
    families[FamilyOf(*thing.Item)] += thing.FromLevel <= design.Level ? 1 : -100;  // only what is known altogether
  std::erase_if(families, [](auto& family) { return family.second < 8; });
  for (Entry& entry : design.Board) {
    if (entry.Count < 9 || families.empty()) continue;
    const auto family = std::next(families.begin(), _random.Next(0, int(families.size())));
    entry.Name = fmt::format("!{}:1:1:1", family->first);
    families.erase(family);
  }
}

// Of some boards the one that is won most often.
void Drafter::MakeEasierBoard(Design& design) {
  constexpr int attempts = 200;
  double bestWon = -1;
  Design candidate = design;
  for (size_t fewerKinds = 0; fewerKinds <= design.Board.size() / 3; ++fewerKinds) {
    candidate.EasierBoard = Thinned(design.Board, fewerKinds);
    const auto sheet = Read(candidate);
    const LevelData& variant = sheet->Rows[2].Data;
    const double won = _tester.Play({sheet->Rows[0].Base, variant}, variant.duration(), Everybody, attempts).Won;
    if (won > bestWon) bestWon = won, design.EasierBoard = candidate.EasierBoard;
  }
}

std::optional<LevelSheet> Drafter::Read(const Design& design) const {
  const auto lookup = [this](const std::string& name) {
    const int* id = _items.TryGetByValue(name);
    return id ? *id : ItemTypeService::MissingItemIndex;
  };
  return LevelDataParserUtil::ReadLevels("\n" + SheetRows(design), lookup);
}

Design Drafter::Draft(int level) {
  constexpr int sketches = 40, attempts = 40, longest = 300;
  const Theme theme = ThemeOf(level);
  const Place place = PlaceOf(level);
  const size_t difficulty = size_t(place.Difficulty);
  // Levels hardly grow any more once the player knows them all: it is their variety that goes on.
  const double growth = std::min(level, LastGrown) / 200. + std::max(0, level - LastGrown) / 2000.;
  const double kinds = (8 + 12 * std::pow(growth, 0.6)) * theme.KindsFactor;
  const double timeLeft = TimeLeft[difficulty] + BeginnersTime * std::max(0., 1 - level / LastBeginner);
  const int shortest = difficulty > 0 ? 100 : level <= 10 ? 150 : 120;
  // The first lesson needs all of its things side by side.
  const double items = level == 1 ? 30 : (54 + 190 * std::pow(growth, 0.75)) * (1 + place.Strain);
  std::optional<Design> best;
  double bestFault = 0;
  for (int sketch = 0; sketch < sketches && (!best || bestFault > 0); ++sketch) {
    // What proves too much becomes a little smaller.
    const double size = level == 1 ? 1 : 1 - 0.2 * sketch / sketches;
    Design design = Sketch(level, theme, level == 1 ? 7 : std::max(7, int(kinds * size)), int(items * size) / 3 * 3);
    design.Seconds = longest;
    const auto sheet = Read(design);
    if (!sheet) continue;
    const LevelPair pair{sheet->Rows[0].Base, sheet->Rows[1].Data};
    const double seconds = _tester.Play(pair, 0, Everybody, attempts).MedianSeconds() / (1 - timeLeft);
    design.Seconds = std::clamp(int(std::ceil(seconds / 5)) * 5, shortest, longest);
    const double won = _tester.Play(pair, design.Seconds, Everybody, attempts).Won;
    const double chance = _tester.Play(pair, design.Seconds, Blind, attempts).Won;
    const double fault =
        std::max(0., Wins[difficulty] - won) + std::max(0., chance - 0.1) + std::max(0., seconds / longest - 1);
    if (!best || fault < bestFault) best = design, bestFault = fault;
  }
  if (difficulty > 0) MakeEasierBoard(*best);
  for (Thing& thing : _things)
    if (std::ranges::find(best->Goals, thing.Item->second.ItemName, &Entry::Name) != best->Goals.end())
      thing.LastGoal = level;
  return *best;
}
}  // namespace

std::string DraftLevels(const ItemTypeTable& items, int count) {
  Drafter drafter(items);
  std::string sheet = "level,name,seconds,tries,difficulty,seeds";
  for (size_t i = 0; i < LevelDataParserUtil::MaxGoalCount; ++i) sheet += ",goal,count";
  for (size_t i = 0; i < LevelDataParserUtil::MaxBoardCount; ++i) sheet += ",board,count";
  sheet += "\n";
  for (int level = 1; level <= count; ++level) sheet += SheetRows(drafter.Draft(level));
  return sheet;
}
}  // namespace game
