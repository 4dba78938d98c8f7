#include "player/GameLogicCallbackService.h"

#include <gtest/gtest.h>

#include <optional>
#include <stdexcept>

#include "tests/levels/LevelWorld.h"

namespace game {
namespace {
// Writes down what it hears, and does something on a lost level.
class Listener : public IGameLogicListener {
 public:
  Listener(std::string name, std::string& heard) : _name(std::move(name)), _heard(heard) {
    GameLogicCallbackService::Instance().Register(*this);
  }
  void OnLevelWon(int starCount) override { _heard += fmt::format("{}:won{} ", _name, starCount); }
  void OnLevelLost() override {
    _heard += _name + ":lost ";
    if (WhenLost) WhenLost();
  }
  std::function<void()> WhenLost;

 private:
  const std::string _name;
  std::string& _heard;
};
}  // namespace

TEST(GameLogic, TellsEverybodyInTurn) {
  LevelWorld world;
  auto& service = GameLogicCallbackService::Instance();
  std::string heard;
  Listener first("a", heard), second("b", heard);
  std::optional<Listener> third(std::in_place, "c", heard);
  service.Register(first);
  service.Tell(&IGameLogicListener::OnLevelWon, 3);
  service.Tell(&IGameLogicListener::OnLevelEnd);
  EXPECT_EQ(heard, "a:won3 b:won3 c:won3 a:won3 ");

  // One registration less: the first listener is now the last.
  service.Deregister(first);
  heard.clear();
  second.WhenLost = [&] {
    third.emplace("d", heard);  // a new listener, at the address of one that is gone
    throw std::runtime_error("no shop today");
  };
  world.ExpectError("no shop today");
  service.Tell(&IGameLogicListener::OnLevelLost);
  EXPECT_EQ(heard, "b:lost a:lost ");
  service.Tell(&IGameLogicListener::OnLevelWon, 1);
  EXPECT_EQ(heard, "b:lost a:lost b:won1 a:won1 d:won1 ");
}
}  // namespace game
