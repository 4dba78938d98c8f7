#include "social/chat/socket/SocketIo.h"

#include <gmock/gmock.h>

#include "tests/support/Story.h"
#include "tests/support/World.h"

namespace game {
namespace {
using Lines = std::vector<std::string>;

// What a real server of this protocol says, and what must follow.
struct Exchange {
  const char* Heard;
  bool IsBinary;
  Lines Then;
};
const Exchange Recorded[] = {
    {R"(0{"sid":"a","upgrades":[],"pingInterval":2000,"pingTimeout":1500,"maxPayload":1000000})",
     false,
     {"silent for 3.5", R"(> 40{"team_id":7,"token":"t"})", R"(> 40/team,{"team_id":7,"token":"t"})"}},
    {R"(40{"sid":"b"})", false, {"opened / b"}},
    {R"(40/team,{"sid":"c"})", false, {"opened /team c"}},
    {R"(451-/team,["server-response",{"_placeholder":true,"num":0}])", false, {}},
    {"bytes", true, {"server-response: bytes"}},
    {"bytes", true, {}},
    {R"(451-/team,12["server-notification",{"_placeholder":true,"num":0}])", false, {}},
    {"bytes", true, {"server-notification: bytes"}},
    {"2", false, {"> 3"}},
    {R"(44/team,{"message":"no","data":{"code":7,"message":"x"}})", false, {"refused /team no"}},
    {"41/team,", false, {"closed /team"}},
    {"41", false, {"closed /"}},
    // Broken ones.
    {"", false, {}},
    {"4", false, {}},
    {"45", false, {}},
    {R"(452-/team,["x"])", false, {}},
    {"451-/team,", false, {}},
    {"451-/team,12", false, {}},
    {"451-[]", false, {}},
    {"40/team", false, {"opened /team "}},
    {"bytes", true, {}},
    {"?", false, {}}};

TEST(SocketIo, SpeaksAsTheServerDoes) {
  World world;
  SocketIo socket({"/", "/team"}, R"({"team_id":7,"token":"t"})");
  Life owner;
  const Subscription all[] = {
      socket.OnSay.Subscribe(
          {&owner, [](const std::string& text, bool isBinary) { Say((isBinary ? "> bytes " : "> ") + text); }}),
      socket.OnPaceKnown.Subscribe({&owner, [](double seconds) { Say(fmt::format("silent for {}", seconds)); }}),
      socket.OnSpaceOpened.Subscribe(
          {&owner, [](const std::string& space, const std::string& id) { Say("opened " + space + " " + id); }}),
      socket.OnSpaceRefused.Subscribe(
          {&owner, [](const std::string& space, const std::string& why) { Say("refused " + space + " " + why); }}),
      socket.OnSpaceClosed.Subscribe({&owner, [](const std::string& space) { Say("closed " + space); }}),
      socket.OnMessage.Subscribe(
          {&owner, [](const std::string& name, const std::string& bytes) { Say(name + ": " + bytes); }})};
  for (const Exchange& exchange : Recorded) {
    socket.Hear(exchange.Heard, exchange.IsBinary);
    EXPECT_EQ(Told(), exchange.Then) << exchange.Heard;
  }
  socket.Emit("/team", "client-request", "x");
  EXPECT_EQ(Told(), (Lines{R"(> 451-/team,["client-request",{"_placeholder":true,"num":0}])", "> bytes x"}));
}
}  // namespace
}  // namespace game
