#include <gmock/gmock.h>

#include "foundation/containers/BiDictionary.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/containers/OrderedEvent.h"
#include "foundation/containers/PriorityList.h"
#include "foundation/containers/PriorityQueue.h"
#include "foundation/containers/UniqueCharacterStack.h"
#include "foundation/helpers/ShuffleUtils.h"
#include "tests/support/World.h"

namespace game {
namespace {
using testing::ElementsAre;

TEST(PriorityList, KeepsTheHighestFirstAndEqualOnesAsTheyCame) {
  PriorityList<char> list;
  EXPECT_EQ(list.Add('a', 1), 0);
  EXPECT_EQ(list.Add('b', 3), 0);
  EXPECT_EQ(list.Add('c', 2), 1);
  EXPECT_EQ(list.Add('d', 3), 1);
  EXPECT_EQ(list.Add('e', -5), 4);
  EXPECT_THAT(list.GetDataList(), ElementsAre('b', 'd', 'c', 'a', 'e'));
  EXPECT_EQ(list.GetItem(1).InsertionIndex, 3);

  EXPECT_EQ(list.Add('b', 0), 4);
  EXPECT_TRUE(list.Remove('b'));
  EXPECT_EQ(list.IndexOf('b'), 3) << "only the first of two goes";
  EXPECT_FALSE(list.RemoveAt(5) || list.RemoveAt(-1));
  EXPECT_THROW(list[5], std::out_of_range);
  EXPECT_THROW(for (const char c : list) list.Add(c, 0), std::logic_error) << "a walk notices changes";
  list.Clear();
  list.Add('z', 0);
  EXPECT_EQ(list.GetItem(0).InsertionIndex, 0);
}

TEST(PriorityQueue, GivesTheLowestFirstAndEqualOnesInTheOrderOfItsHeap) {
  const auto order = [](std::vector<std::pair<char, int>> items) {
    PriorityQueue<char> queue;
    for (const auto& [item, priority] : items) queue.Enqueue(item, priority);
    std::string out;
    while (queue.Count()) out += queue.Dequeue();
    EXPECT_THROW(queue.Dequeue(), std::logic_error);
    return out;
  };
  EXPECT_EQ(order({{'x', 5}, {'y', 1}, {'z', 3}, {'w', -1}}), "wyzx");
  EXPECT_EQ(order({{'a', 1}, {'b', 1}, {'c', 1}}), "acb");
}

struct Row {
  std::string Name;
  const std::string& GetKey() const { return Name; }
  std::string ToString() const { return Name + "!"; }
};

TEST(BiDictionary, FindsBothWaysAndRefusesDoubles) {
  World world;
  BiDictionary<int, Row> rows;
  rows.Add(5, {"duck"});
  rows.Add(3, {"cup"});
  world.ExpectError("Duplicate key or value! Key: 7, Value: duck!");
  rows.Add(7, {"duck"});
  world.ExpectError("Duplicate key or value! Key: 3, Value: hat!");
  rows.Add(3, {"hat"});
  EXPECT_EQ(rows.GetByKey(3).Name, "cup");
  EXPECT_EQ(rows.GetByValue("duck"), 5);
  EXPECT_EQ(rows.TryGetByValue("hat"), nullptr);
  EXPECT_THROW(rows.GetByKey(7), std::logic_error);
  rows.RemoveByValue("duck");
  EXPECT_FALSE(rows.ContainsKey(5));
  rows.Add(5, {"duck"});
  EXPECT_EQ(rows.ToString(), R"({"3": cup!, "5": duck!})");
}

TEST(OrderedEvent, CallsByOrderThenByArrival) {
  World world;
  std::string told;
  OrderedEvent<int> event;
  std::vector<Subscription> all;
  const auto join = [&](char name, int order) {
    all.push_back(event.Subscribe({&world.Root(), [&told, name](int) { told += name; }}, order));
  };
  join('a', 10);
  join('b', -1);
  join('c', 10);
  join('d', 0);
  event(1);
  EXPECT_EQ(told, "bdac");

  told.clear();
  const auto stumble = [&](int) {
    all[0].End();
    join('e', 100);
    throw std::runtime_error("dropped a cup");
  };
  all.push_back(event.Subscribe({&world.Root(), stumble}, 5));
  world.ExpectError("dropped a cup");
  event(2);
  EXPECT_EQ(told, "bdc") << "who has left is not called, who is new is called next time, and a failure is contained";
}

TEST(LockCounter, StaysClosedWhileAnybodyHoldsIt) {
  World world;
  auto lock = std::make_unique<LockCounter>("Drawer");
  {
    const LockHold one = lock->Hold();
    LockHold two = lock->Hold();
    EXPECT_TRUE(lock->IsLocked() && lock->IsLocked(1));
    two = {};
    EXPECT_TRUE(lock->IsLocked() && !lock->IsLocked(1));
  }
  EXPECT_FALSE(lock->IsLocked());

  LockHold late = lock->Hold();
  lock->Clear();
  EXPECT_FALSE(lock->IsLocked());
  late.Release();
  LockHold last = lock->Hold();
  EXPECT_TRUE(lock->IsLocked()) << "a hold from before the clearing takes nothing away";
  lock.reset();
  last.Release();

  LockCounter loose("Loose");
  world.ExpectError("Loose error, over unblock call!");
  loose.Decrease();
  EXPECT_EQ(loose.ToString(), "-1");
}

TEST(UniqueCharacterStack, HoldsEachValueOnce) {
  UniqueCharacterStack stack("3120");
  stack.Push(2);
  stack.Push(7);
  EXPECT_EQ(stack.ToString(), "72310");
  EXPECT_EQ(stack.Pop(), 7);
  EXPECT_EQ(stack.Top(), 2);
  EXPECT_EQ(UniqueCharacterStack("").Pop(), 0);
  EXPECT_THROW(UniqueCharacterStack("1a"), std::runtime_error);
}

TEST(Shuffle, DrawsInAFixedOrder) {
  struct Lowest final : IRandom {
    int Next() override { return 0; }
    int Next(int min, int max) override {
      Bounds.push_back(max);
      return min;
    }
    float Next(float a, float) override { return a; }
    double NextDouble() override { return 0; }
    void Shift(int) override {}
    std::vector<int> Bounds;
  } lowest;
  std::string letters = "abcd";
  ShuffleUtils::Shuffle(lowest, letters);
  EXPECT_EQ(letters, "bcda");
  EXPECT_THAT(lowest.Bounds, ElementsAre(4, 3, 2));
}
}  // namespace
}  // namespace game
