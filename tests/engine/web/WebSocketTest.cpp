#include "engine/web/WebSocket.h"

#include <gmock/gmock.h>

#include <future>

#include "tests/support/Story.h"
#include "tests/support/World.h"
#include "tools/live/SocketServer.h"

using namespace engine;
using testing::ElementsAre, testing::IsEmpty;

namespace {
struct Echo : SocketServer {
  Echo()
      : SocketServer({.OnCame = [this](int guest, const std::string& path) { Say(guest, "welcome to " + path); },
                      .OnHeard =
                          [this](int guest, const std::string& message, bool isBinary) {
                            Heard += message;
                            if (message == "bye") return Close(guest);
                            if (message == "freeze") return _thaw.get_future().wait();
                            for (int i = 0; i < 3; ++i) Say(guest, message + std::to_string(i), isBinary);
                          }}) {}
  void Thaw() { _thaw.set_value(); }
  std::string Heard;

 private:
  std::promise<void> _thaw;
};
// Writes into the story what it hears.
struct Guest : Life {
  explicit Guest(WebSocket::Rules rules) : Socket(std::make_unique<WebSocket>(std::move(rules))) {}
  std::unique_ptr<WebSocket> Socket;

 private:
  const Subscription _opened = Socket->Opened.Subscribe({this, [] { Say("opened"); }});
  const Subscription _heard = Socket->Heard.Subscribe({this, [this](const std::string& message, bool isBinary) {
                                                         Say(message + (isBinary ? " in bytes" : ""));
                                                         if (message == "leave0") Socket.reset();
                                                       }});
  const Subscription _ended = Socket->Ended.Subscribe(
      {this, [](WebState state, const std::string&) { Say("ended: " + std::string(NameOf(state))); }});
};

TEST(WebSocket, BothSidesSpeakWhenTheyLike) {
  World world;
  Echo server;
  Guest guest({.Url = server.Url + "team?x=1"});
  guest.Socket->Say("a");
  EXPECT_THAT(Told(), IsEmpty());
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("opened", "welcome to /team?x=1", "a0", "a1", "a2"));
  const std::string bytes("\0\xff", 2);
  guest.Socket->Say(bytes, true);
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre(bytes + "0 in bytes", bytes + "1 in bytes", bytes + "2 in bytes"));
  server.Say(1, "hello");
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("hello"));

  guest.Socket->Say("leave");
  guest.Socket->Say("z");
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("leave0")) << "nothing after its end";
  world.Frame();
  EXPECT_THAT(server.Heard, testing::EndsWith("leavez")) << "but the last words arrive";
}

TEST(WebSocket, ALineEndsOnceAndSaysWhy) {
  World world;
  Echo server;
  const auto end = [&](WebSocket::Rules rules, const char* last) {
    Guest guest(std::move(rules));
    guest.Socket->SetLongestSilence(0.2);
    guest.Socket->Say(last);
    for (int i = 0; i < 3; ++i) world.Frame();
    const auto told = Told();
    return told.empty() ? "" : told.back();
  };
  EXPECT_EQ(end({.Url = server.Url}, "bye"), "ended: Error") << "the line was torn";
  EXPECT_EQ(end({.Url = server.Url, .MostBytes = 5}, ""), "ended: Error");
  EXPECT_EQ(end({.Url = "ws://127.0.0.1:1/"}, ""), "ended: Error");
  for (const char* open :
       {"ws://example.org/", "ws://127.0.0.1@example.org/", "http://127.0.0.1/", "ws://127.0.0.1.example.org/"})
    EXPECT_EQ(end({.Url = open}, ""), "ended: Error") << open;
  EXPECT_EQ(end({.Url = server.Url}, "freeze"), "ended: TimedOut");
  EXPECT_EQ(end({.Url = server.Url, .ConnectTimeout = 0.1}, ""), "ended: ConnectionTimedOut");
  server.Thaw();
}
}  // namespace
