#include "Draft.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <map>
#include <optional>
#include <span>
#include <utility>

#include "Packs.h"
#include "Trial.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelDataParserUtil.h"
#include "levels/data/LevelSheet.h"
#include "levels/packs/PackJourneyService.h"

namespace game {
namespace {
using Row = ItemTypeTable::Pair;
constexpr std::string_view FirstPack = PackJourneyService::FirstPackTag;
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

// What a level is about. `Subject` is the trait that most of its things share. `GoalSize` and `OtherSize` are the sizes
// preferred for goals and for other things.
struct Theme {
  std::string_view Name;
  std::string_view (*Subject)(const Row&);
  std::string_view GoalSize, OtherSize;
  int FewestGoals, MostGoals;
  double GoalShare;        // of all things
  double KindsFactor;      // against a plain level
  bool HasTwins = false;   // other things look like the goals
  bool HasGroups = false;  // some of the other things are picked anew on each try
};
constexpr std::array Calm = {
    Theme{"medley", nullptr, "", "", 3, 5, 0.38, 1}, Theme{"family", FamilyOf, "", "", 3, 5, 0.38, 1},
    Theme{"colour", ColorOf, "", "", 3, 4, 0.34, 1}, Theme{"surprise", nullptr, "", "", 3, 4, 0.38, 0.9, false, true},
    Theme{"shape", ShapeOf, "", "", 3, 5, 0.36, 1},  Theme{"crumbs", nullptr, "small", "small", 3, 5, 0.36, 1.1},
    Theme{"feast", nullptr, "", "", 1, 1, 0.3, 1},
};
constexpr std::array Relief = {Theme{"harvest", nullptr, "", "", 2, 2, 0.42, 1},
                               Theme{"giants", nullptr, "large", "large", 3, 3, 0.4, 1}};
constexpr std::array Peaks = {Theme{"treasure", nullptr, "small", "large", 4, 5, 0.3, 1},
                              Theme{"twins", nullptr, "", "", 4, 5, 0.34, 1.05, true},
                              Theme{"collector", nullptr, "", "", 6, 6, 0.34, 1.1}};

// The first levels suit what they teach: the tray, the clock, the magnet, undo among things that look alike, shuffle
// above small things that lie deep, and freeze where there is much to find.
constexpr std::array First = {Calm[0], Calm[0], Relief[0], Calm[1], Peaks[1], Relief[1], Peaks[0], Calm[2], Calm[5]};

// How hard a level is. Each label is harder than the one before, and behind each hill lies a valley.
struct Slope {
  int Difficulty;
  double SecondsPerTap;         // on the clock, for each tap of a player without mistakes
  double FewestThings, Things;  // against a plain level of full size
  double Kinds;                 // against a plain level
  double Wins;                  // the share of attempts in which an ordinary player wins
  double Kindness = 0;          // how much more often he wins by the rules alone than in the real game
};
constexpr Slope Valley{0, 2.6, 0.6, 0.65, 0.75, 0.98}, Plain{0, 2, 0.75, 1, 1, 0.95},
    Sprint{0, 2, 0.4, 0.5, 0.85, 0.95}, Hill{1, 1.7, 0.8, 1.1, 0.95, 0.8, 0.13},
    Mountain{2, 1.5, 1.1, 1.2, 1.2, 0.7, 0.15}, Summit{3, 1.3, 1.2, 1.35, 1.3, 0.55, 0.13};
constexpr int FirstSprint = 23;
const Slope& SlopeOf(int level) {
  if (level % 20 == 0) return Summit;
  if (level % 10 == 0) return Mountain;
  if (level % 5 == 0) return Hill;
  if (level % 5 == 1 && level > 1) return Valley;
  return level % 5 == 3 && level >= FirstSprint ? Sprint : Plain;
}
constexpr std::array DifficultyWords = {"none", "hard", "superhard", "ultrahard"};
constexpr int LastGrown = 200;
// Of the later levels, every fourth block of twenty has fewer things, except for its hills.
double LoadOf(int level) {
  constexpr int twenty = 20;
  return level > LastGrown && (level - LastGrown - 1) / twenty % 4 == 0 ? 0.8 : 1;
}

// Beginners have time to look around, except where they shall feel the clock: on the first hills, and where the
// boosters that stop the clock or give time are new.
int ClockOf(int level, const Slope& slope, double taps) {
  constexpr int longest = 240, longestOnSummit = 300, lastBeginner = 60;
  constexpr double beginnersTime = 0.4;
  static const std::map<int, int> felt = {{5, 70}, {9, 75}, {10, 95}, {13, 90}, {15, 85}};
  if (const auto found = felt.find(level); found != felt.end()) return found->second;
  const bool isHill = slope.Difficulty > 0;
  const double ease = isHill ? 1 : 1 + beginnersTime * std::max(0., 1 - double(level) / lastBeginner);
  const int shortest = isHill || level > 20 ? 60 : level <= 8 ? 150 : 120;
  return std::clamp(int(std::round(taps * slope.SecondsPerTap * ease / 5)) * 5, shortest,
                    slope.Difficulty == 3 ? longestOnSummit : longest);
}

struct Entry {
  std::string Name;
  int Count;
};
// A variant of a level. It lasts for `Tries` tries; the last variant has 0 and stays.
struct Variant {
  std::vector<Entry> Goals, Board;
  int Seconds, Tries;
  std::vector<int> Layouts = {};  // one of them for each try; empty for any
};
constexpr int FirstTries = 2;  // before a variant gives way to an easier one
struct Design {
  int Level;
  Theme About;
  int Difficulty;
  std::vector<Variant> Variants;
};

std::string Cells(const std::vector<Entry>& entries, size_t room, bool named) {
  std::string cells;
  for (size_t i = 0; i < room; ++i)
    cells += i < entries.size() ? fmt::format(",{},{}", named ? entries[i].Name : "", entries[i].Count) : ",,";
  return cells;
}
std::string LayoutsCell(const Variant& variant) {
  if (variant.Layouts.empty()) return "";
  return fmt::format(R"("[{{""start_try_number"": 1, ""seed_list"": [{}]}}]")", fmt::join(variant.Layouts, ", "));
}
std::string SheetRows(const Design& design) {
  std::string rows;
  const auto add = [&](int number, const std::string& about, const Variant& variant) {
    rows += fmt::format("{:04}_{:02},{}", design.Level, number, about) +
            Cells(variant.Goals, LevelDataParserUtil::MaxGoalCount, number > 0) +
            Cells(variant.Board, LevelDataParserUtil::MaxBoardCount, number > 0);
    rows.erase(rows.find_last_not_of(',') + 1);
    rows += "\n";
  };
  add(0, "room,,,,", design.Variants[0]);
  int number = 0;
  for (const Variant& variant : design.Variants) {
    ++number;
    add(number,
        fmt::format("{}_{}_{},{},{},{},{}", design.Level, number, design.About.Name, variant.Seconds, variant.Tries,
                    DifficultyWords[size_t(design.Difficulty)], LayoutsCell(variant)),
        variant);
  }
  return rows;
}
// The variant with fewer things and fewer kinds: things of the rarest kinds become more of the most frequent one.
Variant Thinned(Variant variant, size_t fewerKinds) {
  constexpr int many = 9;
  for (auto* entries : {&variant.Goals, &variant.Board})
    for (Entry& entry : *entries)
      if (entry.Count >= many) entry.Count -= entry.Count / many * 3;
  std::vector<std::pair<int, size_t>> byCount;
  for (size_t i = 0; i < variant.Board.size(); ++i) byCount.emplace_back(variant.Board[i].Count, i);
  std::ranges::sort(byCount);
  for (size_t i = 0; i < fewerKinds; ++i)
    variant.Board[byCount[i].second].Name = variant.Board[byCount.back().second].Name;
  return variant;
}

// From this summit on, slow players cannot win the first variant, and would lose nearly all of their lives on it.
constexpr int FirstHighSummit = 80;
void SpareLives(Design& design) {
  design.Variants.front().Tries = 1;
  for (Entry& entry : design.Variants.back().Board)
    if (entry.Count > 3) entry.Count -= 3;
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
  Theme ThemeOf(int level);
  Design Sketch(int level, const Theme& theme, int kinds, int items);
  // Takes the things that rank highest out of `from`.
  std::vector<Thing*> Pick(std::vector<Thing*>& from, int count, const std::function<double(const Thing&)>& rank);
  std::string_view PickSubject(const Theme& theme, const std::vector<Thing*>& known, int count);
  std::vector<Entry> Share(int items, int entries, int most, bool isLopsided);
  void AddSurprises(int level, std::vector<Entry>& board);
  void Ease(Design& design, double secondsPerTap) const;
  Trial Play(const Design& design, size_t variant, double seconds, const Player& player, int attempts = 100) const;
  void ChooseLayouts(Design& design, double wins) const;
  double MostOfOneColor(const Variant& variant) const;

  const ItemTypeTable& _items;
  const Tester _tester;
  std::vector<Thing> _things;
  // Themes are dealt until none is left, and then shuffled anew.
  struct Deck {
    std::span<const Theme> All;
    std::vector<Theme> Left = {};
  };
  Deck _calm{Calm}, _relief{Relief}, _peaks{Peaks};
  TarvoXorShiftRandom _random;
};

constexpr int PackLevels = 11;  // that show above all the things of a new pack

// The first level has ten things. Then each level brings a new one, later every second, and at last every sixth.
int FirstLevelInOrder(int thing) {
  constexpr int known = 10, oneByOne = 11, everySecond = 14;
  const int place = thing - known + 1;
  if (place <= 0) return 1;
  if (place <= oneByOne) return 1 + place;
  const int second = place - oneByOne;
  return 1 + oneByOne + 2 * std::min(second, everySecond) + 6 * std::max(0, second - everySecond);
}
// The pack whose things are new on this level.
const Pack* NewPackOf(int level) {
  for (const Pack& pack : Packs)
    if (level >= pack.FirstLevel && level < pack.FirstLevel + PackLevels) return &pack;
  return nullptr;
}

// Each next thing has a colour that was rare so far, so that beginners tell the things apart. Of the things that a
// later pack announces, three come at once and the others one by one.
Drafter::Drafter(const ItemTypeTable& items) : _items(items), _tester(items), _random(2024) {
  constexpr int hammer = 853, atOnce = 3;
  std::vector<const Row*> left;
  for (const Row& row : items)
    if (!row.second.Tags.empty() && row.second.Tags[0] == FirstPack) left.push_back(&row);
  std::map<std::string_view, int> colors;
  while (!left.empty()) {
    const auto rank = [&](const Row* row) { return colors[ColorOf(*row)] + _random.NextDouble(); };
    std::vector<double> ranks;
    for (const Row* row : left) ranks.push_back(_things.empty() ? row->first != hammer : rank(row));
    const auto next = left.begin() + (std::ranges::min_element(ranks) - ranks.begin());
    ++colors[ColorOf(**next)];
    _things.push_back({*next, FirstLevelInOrder(int(_things.size()))});
    left.erase(next);
  }
  for (const Pack& pack : Packs) {
    int place = 0;
    for (const Row& row : items) {
      if (row.second.Tags.empty() || row.second.Tags[0] != pack.Tag) continue;
      const int level = FirstLevelOf(row.second);
      _things.push_back({&row, level > pack.FirstLevel ? level : level + std::max(0, ++place - atOnce)});
    }
  }
}

Theme Drafter::ThemeOf(int level) {
  if (level <= int(First.size())) return First[size_t(level - 1)];
  const Slope& slope = SlopeOf(level);
  Deck& deck = slope.Difficulty > 0 ? _peaks : &slope == &Valley ? _relief : _calm;
  if (deck.Left.empty()) {
    deck.Left.assign(deck.All.begin(), deck.All.end());
    for (size_t i = deck.Left.size(); i > 1; --i)
      std::swap(deck.Left[i - 1], deck.Left[size_t(_random.Next(0, int(i)))]);
  }
  const Theme theme = deck.Left.back();
  deck.Left.pop_back();
  return theme;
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

// Shares the items out in whole matches. If it is lopsided, the first entries get the most.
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
  // Later levels have more goals, except where few goals are the point.
  const int more = theme.MostGoals > 3 ? std::min(level, LastGrown) / 80 : 0;
  const int goals =
      level == 1 ? 3 : std::min({_random.Next(theme.FewestGoals, theme.MostGoals + 1) + more, 2 + level, 6});

  std::vector<Thing*> left, fresh;
  const Pack* const pack = NewPackOf(level);
  for (Thing& thing : _things)
    if (thing.FromLevel <= level) (pack && thing.Item->second.Tags[0] == pack->Tag ? fresh : left).push_back(&thing);
  // Three to five things of a pack that is new.
  const auto shown =
      Pick(fresh, _random.Next(3, 6), [&](const Thing& thing) { return 100 * (thing.FromLevel == level); });
  left.insert(left.end(), shown.begin(), shown.end());
  const auto isNew = [&](const Thing& thing) {
    return thing.FromLevel == level || std::ranges::find(shown, &thing) != shown.end();
  };

  const auto subject = PickSubject(theme, left, goals + 3);
  const auto fits = [&](const Thing& thing) { return !subject.empty() && theme.Subject(*thing.Item) == subject; };
  // Things that are new on this level become goals first.
  const auto picked = Pick(left, goals, [&](const Thing& thing) {
    // The first lesson shows the hammer, which is the first of all things.
    return 200 * (level == 1 && &thing == &_things[0]) + 100 * isNew(thing) + 40 * fits(thing) +
           30 * (SizeOf(*thing.Item) == theme.GoalSize) + 2 * std::min(level - thing.LastGoal, 15);
  });
  const int others = std::min(kinds - goals, int(LevelDataParserUtil::MaxBoardCount));
  auto board = Pick(left, others * 2 / 3, [&](const Thing& thing) {
    // If the goals share a colour, the other things need not have it: nobody could tell them apart.
    double rank = 100 * isNew(thing) + 40 * (fits(thing) && theme.Subject != ColorOf) +
                  30 * (SizeOf(*thing.Item) == theme.OtherSize);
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
  Variant first{Share(goalItems, goals, goals == 1 ? goalItems : most, false),
                Share(items - goalItems, int(board.size()), most, true), 0, 0};
  // In the first lesson the first goal is one match of hammers.
  if (level == 1) first.Goals.back().Count += std::exchange(first.Goals[0].Count, 3) - 3;
  for (size_t i = 0; i < first.Goals.size(); ++i) first.Goals[i].Name = picked[i]->Item->second.ItemName;
  for (size_t i = 0; i < first.Board.size(); ++i) first.Board[i].Name = board[i]->Item->second.ItemName;
  if (theme.HasGroups) AddSurprises(level, first.Board);
  return {level, theme, SlopeOf(level).Difficulty, {first}};
}

// Larger entries become groups: three kinds with something in common, which the game picks anew on each try.
void Drafter::AddSurprises(int level, std::vector<Entry>& board) {
  constexpr int enough = 6;
  std::map<std::string, int> groups;
  for (const Thing& thing : _things) {
    const int known = thing.FromLevel <= level ? 1 : -100;  // a group counts only if the player knows all of it
    const std::string family(FamilyOf(*thing.Item));
    groups[family] += known;
    groups[fmt::format("{}&{}", family, SizeOf(*thing.Item))] += known;
    groups[fmt::format("{}&{}", family, ShapeOf(*thing.Item))] += known;
  }
  std::erase_if(groups, [](auto& group) { return group.second < enough; });
  for (Entry& entry : board) {
    if (entry.Count < 9 || groups.empty()) continue;
    const std::string group = std::next(groups.begin(), _random.Next(0, int(groups.size())))->first;
    entry.Name = fmt::format("!{}:1:1:1", group);
    const std::string family = group.substr(0, group.find('&'));
    std::erase_if(groups, [&](auto& other) { return other.first.starts_with(family); });
  }
}

Trial Drafter::Play(const Design& design, size_t variant, double seconds, const Player& player, int attempts) const {
  const auto lookup = [this](const std::string& name) {
    const int* id = _items.TryGetByValue(name);
    return id ? *id : ItemTypeService::MissingItemIndex;
  };
  const auto sheet = LevelDataParserUtil::ReadLevels("\n" + SheetRows(design), lookup);
  return sheet ? _tester.Play({sheet->Rows[0].Base, sheet->Rows[variant + 1].Data}, seconds, player, attempts)
               : Trial{};
}

// Adds a variant for players who have lost the one before. It has fewer things, more time, and as many kinds less as
// help slow players most.
void Drafter::Ease(Design& design, double secondsPerTap) const {
  constexpr int longest = 300;
  const Variant before = design.Variants.back();
  design.Variants.back().Tries = FirstTries;
  Design eased = design;
  eased.Variants.push_back(before);
  Variant best;
  double bestWon = -1;
  for (size_t fewerKinds = 0; fewerKinds <= before.Board.size() / 3; ++fewerKinds) {
    Variant variant = Thinned(before, fewerKinds);
    eased.Variants.back() = variant;
    const size_t last = eased.Variants.size() - 1;
    const double taps = Play(eased, last, 0, Quick).Taps;
    variant.Seconds = std::clamp(int(std::ceil(taps * secondsPerTap / 5)) * 5, before.Seconds, longest);
    const double won = Play(eased, last, variant.Seconds, Slow).Won;
    if (won > bestWon) bestWon = won, best = variant;
  }
  design.Variants.push_back(best);
}

// The same things can lie well or badly. The first variant of a hill gets the layouts that are as hard as its label
// says, and all other variants the easiest ones.
void Drafter::ChooseLayouts(Design& design, double wins) const {
  constexpr int candidates = 20, chosen = 6, attempts = 40, seedStep = 963;
  for (size_t i = 0; i < design.Variants.size(); ++i) {
    Variant& variant = design.Variants[i];
    const double aim = i == 0 && design.Difficulty > 0 ? wins : 1;
    std::vector<std::array<double, 3>> ranked;
    for (int layout = seedStep; layout <= candidates * seedStep; layout += seedStep) {
      variant.Layouts = {layout};
      const Trial trial = Play(design, i, variant.Seconds, Ordinary, attempts);
      ranked.push_back({std::abs(aim - trial.Won), trial.Taps, double(layout)});
    }
    std::ranges::sort(ranked);
    variant.Layouts.clear();
    for (int place = 0; place < chosen; ++place) variant.Layouts.push_back(int(ranked[size_t(place)][2]));
  }
}

double Drafter::MostOfOneColor(const Variant& variant) const {
  std::map<std::string_view, int> colors;
  int all = 0, most = 0;
  for (const auto* entries : {&variant.Goals, &variant.Board})
    for (const Entry& entry : *entries) {
      all += entry.Count;
      if (const int* id = _items.TryGetByValue(entry.Name))
        most = std::max(most, colors[_items.GetByKey(*id).Tags[ColorTag]] += entry.Count);
    }
  return double(most) / all;
}

Design Drafter::Draft(int level) {
  constexpr int sketches = 40;
  constexpr double goodEnough = 0.03, beginnersWins = 0.97, mostOfOneColor = 0.45;
  const Theme theme = ThemeOf(level);
  const Slope& slope = SlopeOf(level);
  const bool isHill = slope.Difficulty > 0;
  // After LastGrown, levels hardly grow any more: only their variety goes on.
  const double growth = std::min(level, LastGrown) / 200. + std::max(0, level - LastGrown) / 4000.;
  const double kinds = (8 + 12 * std::pow(growth, 0.6)) * theme.KindsFactor * slope.Kinds;
  const double items = (54 + 150 * std::pow(growth, 0.65)) * (isHill ? 1 : LoadOf(level));
  const double wins =
      std::min(Valley.Wins, slope.Wins + slope.Kindness + (beginnersWins - slope.Wins) * std::max(0., 1 - level / 60.));
  std::optional<Design> best;
  double bestFault = 0;
  for (int sketch = 0; sketch < sketches && (!best || bestFault > goodEnough); ++sketch) {
    // Each further sketch is a little smaller, because the ones before were too hard. A hill is tried with more and
    // with fewer kinds.
    const double less = 1 - 0.2 * sketch / sketches;
    const double size =
        items * less * (slope.FewestThings + (slope.Things - slope.FewestThings) * _random.NextDouble());
    const double variety = isHill ? 0.7 + 0.6 * _random.NextDouble() : less;
    // The first lesson needs all of its things side by side.
    Design design = level == 1
                        ? Sketch(level, theme, 7, 30)
                        : Sketch(level, theme, std::max(7, int(kinds * variety)), std::max(54, int(size)) / 3 * 3);
    Variant& first = design.Variants[0];
    first.Seconds = 1;  // the sheet needs a value
    const double taps = Play(design, 0, 0, Quick).Taps;
    first.Seconds = ClockOf(level, slope, taps);
    const double won = Play(design, 0, first.Seconds, Ordinary).Won;
    const double fault = (isHill ? std::abs(wins - won) : std::max(0., wins - won)) +
                         std::max(0., Play(design, 0, first.Seconds, Blind).Won - 0.1) +
                         std::max(0., taps * slope.SecondsPerTap / first.Seconds - 1) +
                         10 * std::max(0., MostOfOneColor(first) - mostOfOneColor);
    if (!best || fault < bestFault) best = design, bestFault = fault;
  }
  if (isHill) Ease(*best, 2);
  if (level > 1) Ease(*best, &slope == &Valley ? 3 : 2.5);
  if (slope.Difficulty == Summit.Difficulty && level >= FirstHighSummit) SpareLives(*best);
  if (level > 1) ChooseLayouts(*best, wins);
  for (Thing& thing : _things)
    if (std::ranges::find(best->Variants[0].Goals, thing.Item->second.ItemName, &Entry::Name) !=
        best->Variants[0].Goals.end())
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
