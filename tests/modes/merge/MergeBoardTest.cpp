#include "modes/merge/board/MergeBoard.h"

#include <gtest/gtest.h>

#include <random>

#include "tests/modes/merge/MergeWorld.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using Happening = MergeBoard::Happening;
const MergeBoard::IsFree Everywhere;

// The smallest event that has everything.
const std::string Event = R"({"variant_data": {"setup_type": "toyshop", "unlock_level": "25", "initial_energy": 5,
  "main_tree": {"tree_id": 1, "tree_type": 1, "items": [
    {"item_id": 101}, {"item_id": 102, "scatters": [4010]}, {"item_id": 103, "scatters": [4010, 1010, 1011]},
    {"item_id": 104}]},
  "side_tree": [{"tree_id": 5, "items": [{"item_id": 501}]}],
  "rewarded_item_trees": [
    {"tree_id": 3, "tree_type": 3, "items": [{"item_id": 301, "rewards": [{"reward_type": 3000, "amount": 1}]}]},
    {"tree_id": 4, "tree_type": 4, "items": [{"item_id": 401, "rewards": [{"reward_type": 2, "amount": 20}]},
      {"item_id": 402, "rewards": [{"reward_type": 2, "amount": 50}]}]}],
  "marathon_rewards": [[{"reward_type": 2, "amount": 10}], [{"reward_type": 2, "amount": 20}], [], []],
  "grand_prize_rewards": [{"reward_type": 2, "amount": 500}],
  "initial_board_data": [null, "102;1;0;0;", "101;2;0;0;", "501;0;0;0;"],
  "generators": [{"generator_id": 1, "thresholds": [{"threshold": 4, "items": [
    {"item_id": 3010, "weight": 0}, {"item_id": 1010, "weight": 9}, {"item_id": 4010, "weight": 1}]}]}]},
 "energy_conversions": [{"threshold": 0, "rewards": [{"reward_type": 11, "amount": 1}]},
                        {"threshold": 10, "rewards": [{"reward_type": 15, "amount": 1}]}]})";

// Boards are drawn row by row from above: "1" to "4" are the main tree, "a" and "b" chests, "e" energy, "(1" lies in a
// half-open box and "[1" in a closed one. What is not drawn is empty.
struct Drawn {
  explicit Drawn(const std::string& picture) : Board("[null]", Data) {
    std::string text;
    for (std::string item : std::views::split(picture, ' ') | std::views::transform([](auto part) {
      return std::string(part.begin(), part.end());
    })) {
      if (item.empty()) continue;
      static const std::map<char, int> ids{{'a', 401}, {'b', 402}, {'e', 301}};
      const char letter = item.back();
      const int box = item[0] == '(' ? 1 : item[0] == '[' ? 2 : 0;
      const int id = ids.contains(letter) ? ids.at(letter) : 100 + letter - '0';
      text += (text.empty() ? "" : ",") + (letter == '.' ? "null" : fmt::format("\"{};{};0;0;\"", id, box));
    }
    Board = MergeBoard("[" + text + "]", Data);
  }
  const MergeEventData Data{Event};
  MergeBoard Board;
};

std::string Tell(const MergeBoard::Story& story) {
  static const char* const names[] = {"moved", "merged", "opened", "thrown", "twin", "generated", "taken"};
  std::string text;
  for (const Happening& each : story)
    text += fmt::format("{}{} {}{}>{}{}", text.empty() ? "" : ", ", names[each.What], each.From.x, each.From.y,
                        each.To.x, each.To.y) +
            fmt::format(" {}", each.Now.Id);
  return text;
}
}  // namespace

TEST(MergeBoardTest, ATextKeepsAllThatLiesOnTheBoard) {
  World world;
  const MergeEventData data(Event);
  const MergeBoard board(R"(["103;0;-1;103#2@102#0;","0",null,"102;1;0;0","4021","201;0;0;0;"])", data);
  EXPECT_EQ(*board.At({0, 6}), (MergeBoard::Item{103, BoxStage::Open, {{103, 2}, {102, 0}}}));
  EXPECT_EQ(*board.At({3, 6}), (MergeBoard::Item{102, BoxStage::HalfOpen}));
  for (const int x : {1, 2, 4, 5}) EXPECT_FALSE(board.At({x, 6})) << "no item, or one that the event does not have";
  EXPECT_EQ(MergeBoard(board.Text(), data).Text(), board.Text());
  EXPECT_EQ(board.Text().find(R"(["103;0;0;103#2@102#0;",null,null,"102;1;0;;",null)"), 0);
}

TEST(MergeBoardTest, DropsMergeChangePlacesMoveOrDoNothing) {
  World world;
  // The lowest row: 1 . 1 2 (1 [1
  const std::string above = ". . . . . . . . . . . . . . . . . . . . . . . . . . . . . . . . . . . . ";
  const Drawn drawn(above + "1 . 1 2 (1 [1");
  const struct {
    glm::vec2 Finger;
    std::string Story;
  } drops[] = {
      {{1, 0}, "moved 00>10 101"},
      {{1.48f, 0}, "merged 00>20 102, thrown 20>10 401"},  // a twin draws it in
      {{1.46f, 0}, "moved 00>10 101"},
      {{2, 0.4f}, "merged 00>20 102, thrown 20>10 401"},
      {{1.49f, 0.51f}, "merged 00>20 102, thrown 20>10 401"},
      {{3, 0}, "moved 00>30 101, moved 30>00 102"},
      {{4, 0}, "merged 00>40 102, opened 40>50 101, thrown 40>41 401"},
      {{5, 0}, ""},
      {{0.3f, 0}, ""},
      {{-0.51f, 0}, "none"},
      {{0.5f, 0}, ""},  // half way: the even cell
  };
  for (const auto& [finger, story] : drops) {
    MergeBoard board = drawn.Board;
    const auto cell = board.Aim({0, 0}, finger);
    EXPECT_EQ(cell ? Tell(board.Drop({0, 0}, *cell, Everywhere)) : "none", story) << finger.x << ", " << finger.y;
  }
}

TEST(MergeBoardTest, WhatDoesNotFitIsThrownWhenACellIsFree) {
  World world;
  Drawn drawn(
      "[1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 [1 "
      "[1 [1 [1 [1 [1 [1 [1 [1 [1 e a [1 2 2 a [1 [1 [1");
  MergeBoard& board = drawn.Board;
  EXPECT_EQ(Tell(board.Drop({0, 0}, {1, 0}, Everywhere)), "merged 00>10 103, opened 10>11 101, thrown 10>00 401");
  EXPECT_EQ(board.At({1, 0})->Left, (std::vector<MergeBoard::Throws>{{103, 1}}));
  board = MergeBoard(board.Text(), drawn.Data);  // the game was ended
  EXPECT_EQ(Tell(board.Take({3, 1})), "taken 31>31 301");
  EXPECT_EQ(Tell(board.ThrowWaiting([](glm::ivec2 cell) { return cell != glm::ivec2(3, 1); })), "");
  EXPECT_EQ(Tell(board.ThrowWaiting(Everywhere)), "thrown 10>31 101");
  board.Take({2, 0});
  EXPECT_EQ(Tell(board.ThrowWaiting(Everywhere)), "thrown 10>20 101");
  EXPECT_TRUE(board.At({1, 0})->Left.empty());
  board.Take({4, 1});
  EXPECT_EQ(Tell(board.ThrowWaiting(Everywhere)), "");
}

TEST(MergeBoardTest, BothPartsOfAPairLeaveWhatTheyStillOwe) {
  World world;
  const MergeEventData data(Event);
  MergeBoard board(R"(["102;0;0;102#0;","102;0;0;102#0;"])", data);
  EXPECT_EQ(
      Tell(board.Drop({0, 6}, {1, 6}, Everywhere)),
      "merged 06>16 103, thrown 16>15 401, thrown 16>06 401, thrown 16>26 401, thrown 16>05 101, thrown 16>25 101");
}

TEST(MergeBoardTest, TheLessonOfTheChestsGetsTwoThatCanBeMerged) {
  World world;
  const Drawn drawn("1 1 1 1");
  MergeBoard board(drawn.Board.Text(), drawn.Data, true);
  EXPECT_EQ(Tell(board.Drop({0, 6}, {1, 6}, Everywhere)), "merged 06>16 102, thrown 16>15 401, twin 16>06 401");
  EXPECT_EQ(Tell(board.Drop({2, 6}, {3, 6}, Everywhere)), "merged 26>36 102, thrown 36>35 401");
}

TEST(MergeBoardTest, HintsBeginWithWhatOpensBoxes) {
  World world;
  const auto hints = [](const std::string& picture) {
    const Drawn drawn(picture);
    std::string text;
    for (const auto& [one, other] : drawn.Board.Hints()) {
      EXPECT_TRUE(drawn.Board.CanMerge(one, other));
      text += fmt::format("{}{}>{}{} ", one.x, one.y, other.x, other.y);
    }
    return text;
  };
  EXPECT_EQ(hints("1 1 e 1 [2 (3"), "06>36 16>36 ");
  EXPECT_EQ(hints("3 . 1 1 [2 (3"), "26>36 06>56 ");
  EXPECT_EQ(hints("1 1 . 3 . (3"), "36>56 ");
  EXPECT_EQ(hints("1 1 . a a ."), "36>46 ");
  EXPECT_EQ(hints("2 2 1 1 b b 1"), "05>26 05>36 26>36 ");
  EXPECT_EQ(hints("4 4 1 [1 (2 b"), "");
}

TEST(MergeBoardTest, ABoardFromElsewhereIsNeverDead) {
  World world;
  std::string full = "4 3";
  for (int i = 0; i < 40; ++i) full += " [1";
  Drawn drawn(full);
  world.ExpectError("Nothing is left to do");
  drawn.Board.Revive();
  EXPECT_FALSE(drawn.Board.HasPair()) << "a single item cannot become a twin";
  Drawn other("1" + full.substr(1));
  other.Board.Revive();
  EXPECT_TRUE(other.Board.CanMerge({0, 6}, {1, 6}));
  EXPECT_EQ(other.Board.At({0, 6})->Id, 103);
}

TEST(MergeEventDataTest, OnlyEventsThatCanBePlayedToTheirEndAreUsable) {
  World world;
  const MergeEventData data(Event);
  EXPECT_TRUE(data.IsUsable());
  EXPECT_EQ(data.UnlockLevel(), 25);
  EXPECT_EQ(data.InitialEnergy(false), 5);
  EXPECT_EQ(data.InitialEnergy(true), 2);
  EXPECT_EQ(data.ConvertedEnergy(0).Amount, 0);
  EXPECT_EQ(data.ConvertedEnergy(10).RewardType, InventoryType::LightningBooster);
  EXPECT_EQ(data.ConvertedEnergy(11).RewardType, InventoryType::FreezeBooster);
  const auto draw = [&](int number) {
    const auto random = [=](int below) {
      EXPECT_EQ(below, 10);
      return number;
    };
    return data.Generate(1, 0, random).ItemId;
  };
  EXPECT_EQ(draw(0), 101);
  EXPECT_EQ(draw(8), 101);
  EXPECT_EQ(draw(9), 401);
  const std::pair<const char*, const char*> faults[] = {
      {"\"threshold\": 4", "\"threshold\": 2"},
      {"\"scatters\": [4010]", "\"scatters\": [4030]"},
      {"\"item_id\": 103", "\"item_id\": 104"},
      {"102;1;0;0;", "102;0;0;0;"},
      {"102;1;0;0;", "102;9;0;0;"},
      {"\"tree_id\": 4", "\"tree_id\": 3"},
      {"\"tree_id\": 4", "\"tree_id\": 2147483647"},
      {"{\"reward_type\": 3000, \"amount\": 1}", ""},
      {"[], []]", "[]]"},
      {"unlock_level", "unlock"},
  };
  for (const auto& [right, wrong] : faults) {
    std::string text = Event;
    text.replace(text.find(right), std::string_view(right).size(), wrong);
    EXPECT_FALSE(MergeEventData(text).IsUsable()) << right;
  }
}

// Players of all kinds play the event that ./play --live has.
TEST(MergeBoardTest, EveryPlayerMakesTheLastItemAndMeetsNoDeadBoard) {
  World world;
  const MergeEventData data(MergeEventOfTheDesk().at("data").get<std::string>());
  ASSERT_TRUE(data.IsUsable());
  enum Style { Careful, Wild, LeavesRewards, StyleCount };
  std::vector<int> levels[StyleCount];
  size_t fullest = 0;
  std::vector<MergeBoard::Pair> pairs;
  std::vector<glm::ivec2> rewards;
  std::map<int, std::vector<glm::ivec2>> twins;  // by item
  for (unsigned seed = 0; seed < 200; ++seed) {
    std::minstd_rand dice(seed + 1);
    const auto random = [&](int below) { return int(dice() % unsigned(below)); };
    const auto style = Style(seed % StyleCount);
    MergeBoard board(data.InitialBoard(), data);
    int stage = 0, energy = 2, won = 0;
    std::vector<int> steps;
    while (stage < data.StepCount()) {
      pairs.clear();
      rewards.clear();
      for (auto& [id, cells] : twins) cells.clear();
      size_t items = 0;
      for (const glm::ivec2 cell : MergeBoard::AllCells()) {
        const auto* item = board.At(cell);
        items += item != nullptr;
        if (!item || item->Box == BoxStage::Closed) continue;
        for (const glm::ivec2 other : twins[item->Id]) {
          if (board.CanMerge(cell, other)) pairs.emplace_back(cell, other);
          if (board.CanMerge(other, cell)) pairs.emplace_back(other, cell);
        }
        twins[item->Id].push_back(cell);
        if (item->Box == BoxStage::Open && data.ItemTypeOf(item->Id) != MergeItemType::Main) rewards.push_back(cell);
      }
      fullest = std::max(fullest, items);
      const bool isFull = items == MergeBoard::AllCells().size();
      ASSERT_TRUE(!isFull || !pairs.empty() || !rewards.empty()) << "a dead board for " << seed << ": " << board.Text();
      if (!pairs.empty() && (style != Wild || isFull || random(3))) {
        const auto& [from, onto] = pairs[size_t(random(int(pairs.size())))];
        board.Drop(from, onto, Everywhere);
      } else if (!rewards.empty() && (isFull || (style != LeavesRewards && (style == Careful || random(2))))) {
        const glm::ivec2 cell = rewards[size_t(random(int(rewards.size())))];
        if (data.ItemTypeOf(board.At(cell)->Id) == MergeItemType::Energy)
          energy += data.RewardsOf(board.At(cell)->Id)[0].Amount;
        board.Take(cell);
        board.ThrowWaiting(Everywhere);
      } else {
        for (; energy == 0; ++energy) ASSERT_LT(++won, 400) << "no end for " << seed;
        --energy;
        ASSERT_FALSE(board.Generate(data.Generate(1, stage, random), Everywhere).empty());
      }
      for (; stage < board.Stage(); ++stage) steps.push_back(stage + 1);
      if (random(20) == 0) board = MergeBoard(board.Text(), data);  // the game was ended
    }
    EXPECT_EQ(steps.size(), size_t(data.StepCount()));
    levels[style].push_back(won);
  }
  for (auto& each : levels) std::ranges::sort(each);
  const auto middle = [&](Style style) { return levels[style][levels[style].size() / 2]; };
  RecordProperty("careful", middle(Careful));
  RecordProperty("leaves_rewards", middle(LeavesRewards));
  RecordProperty("fullest", int(fullest));
  EXPECT_GT(middle(Careful), 30);
  EXPECT_LT(middle(Careful), 80);
  EXPECT_LT(middle(LeavesRewards), 200);
}
}  // namespace game
