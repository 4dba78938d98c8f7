#pragma once
#include <memory>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Single.h"
#include "engine/web/WebClient.h"

namespace engine {
// A lasting line to a server, on which both sides may send messages at any time. Events are raised on the main thread,
// never inside a call, and not after the object is destroyed. Messages that were sent before still reach the server if
// the line was open.
class WebSocket : public Life {
 public:
  struct Rules {
    std::string Url;  // wss; plain ws only for this machine itself
    double ConnectTimeout = 10;
    size_t MostBytes = 4 << 20;  // a larger message ends the line, also one that only unpacks to more
  };
  explicit WebSocket(Rules rules);
  ~WebSocket() override;

  // Sends a message, or keeps it until the line is open.
  void Say(std::string message, bool isBinary = false);
  // If the server says nothing for so long, the line ends as TimedOut. By default it may be silent for ever.
  void SetLongestSilence(double seconds);

  Event<> Opened;
  Event<const std::string&, bool> Heard;  // the message, and whether it is binary
  // Raised once: as Finished if the server has closed the line, otherwise with what went wrong.
  Event<WebState, const std::string&> Ended;

 private:
  friend class WebSockets;
  class Line;
  template <class Stream>
  class LineOver;
  std::shared_ptr<Line> _line;
};

// The thread that serves all lines. The engine has one.
class WebSockets : public Single<WebSockets> {
 public:
  WebSockets();
  ~WebSockets();
  // Raises the events of all lines. Called by the engine once per frame.
  void Update();
  // Waits until each server has received all messages, and what it answers at once has arrived, but at most a second. A
  // server that was silent for so long is not waited for again before it says something.
  void WaitUntilIdle();

 private:
  friend class WebSocket;
  struct Work;
  Work& Working();
  std::unique_ptr<Work> _work;  // from the first line on
};
}  // namespace engine
