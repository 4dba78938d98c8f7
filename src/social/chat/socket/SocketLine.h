#pragma once
#include <map>

#include "engine/core/Routines.h"
#include "engine/web/WebSocket.h"
#include "social/chat/socket/SocketIo.h"

namespace game {
// What is asked of the chat's server.
struct SocketQuestion {
  // What went wrong where there is no answer. Other numbers are the server's.
  static constexpr int UnexpectedAnswer = -1, NoAnswer = -2;

  int Type;  // of the socket's MessageTypes; that of the answer is the next one
  std::string Data;
  // With 0 and what the server says, or with what went wrong. Silent where the line is closed before.
  Callback<int, const std::string&> OnAnswer;
  // The server gives something only once: a late answer still counts, and so does one to a line that has been left.
  bool IsHandOut = false;
};

// One line to the chat's server, from its greeting to its end, with the questions that wait for an answer on it. Where
// the address is empty it fails.
class SocketLine final : public RoutineOwner {
 public:
  static constexpr double AnswerTimeout = 5;

  // The server wants to see `authentication`, a JSON object.
  SocketLine(const std::string& address, std::string authentication);

  Event<> OnOpened;
  enum class Loss { Ended, TimedOut, Failed };  // the last two instead of OnOpened
  Event<Loss> OnLost;
  // Something that nobody has asked for: its type and its bytes.
  Event<int, const std::string&> OnNotification;

  bool IsOpen() const { return _isOpen; }
  void Ask(int id, SocketQuestion question);
  // Nobody hears of answers any more, but for hand-outs.
  void Leave();
  bool AwaitsHandOut() const;  // for no longer than others wait for an answer

 private:
  void OnSpaceOpened(const std::string& space, const std::string& session);
  void Lose(Loss otherwise, const std::string& why);
  void OnMessage(const std::string& name, const std::string& bytes);
  Routine GiveUp();
  Routine GiveUpQuestion(int id);

  WebSocket _socket;
  SocketIo _packets;
  bool _isOpen = false, _isLost = false;
  struct Asked : SocketQuestion {
    bool IsLate = false;
  };
  std::map<int, Asked> _awaiting;  // by their ids
  std::vector<Subscription> _heard;
};
}  // namespace game
