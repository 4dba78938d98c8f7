#pragma once
#include <map>

#include "engine/core/Routines.h"
#include "engine/web/WebSocket.h"
#include "social/chat/socket/SocketIo.h"

namespace game {
// What is asked of the chat's server.
struct SocketQuestion {
  // Codes for OnAnswer if there is no usable answer. All others are the server's.
  static constexpr int UnexpectedAnswer = -1, NoAnswer = -2;

  int Type;  // of the socket's MessageTypes; that of the answer is the next one
  std::string Data;
  // Gets 0 and the server's data, or the code of what went wrong. Not called if the line is closed before.
  Callback<int, const std::string&> OnAnswer;
  // The answer brings something that the server gives only once. So it counts even if it is late or the line was left.
  bool IsHandOut = false;
};

// One line to the chat's server, from its greeting to its end, with the questions that wait for an answer on it. It
// fails if the address is empty.
class SocketLine final : public RoutineOwner {
 public:
  static constexpr double AnswerTimeout = 5;

  // `authentication` is a JSON object for the server.
  SocketLine(const std::string& address, std::string authentication);

  Event<> OnOpened;
  enum class Loss { Ended, TimedOut, Failed };  // TimedOut and Failed come instead of OnOpened
  Event<Loss> OnLost;
  // A message that is no answer: its type and its bytes.
  Event<int, const std::string&> OnNotification;

  bool IsOpen() const { return _isOpen; }
  void Ask(int id, SocketQuestion question);
  // Forgets all questions but those for hand-outs.
  void Leave();
  bool AwaitsHandOut() const;  // for no longer than AnswerTimeout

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
