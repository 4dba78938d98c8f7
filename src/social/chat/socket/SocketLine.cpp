/*
 * Carries one connection from greeting to loss. What the socket hears goes to `_packets`, which
 * reports opened spaces and named messages, and what `_packets` wants to say goes back to the
 * socket. Ask, OnMessage and the timers share `_awaiting`, where a question stays until its answer
 * or its time limit removes it. Whatever ends the connection goes through Lose, which reports one
 * loss at most.
 */
#include "social/chat/socket/SocketLine.h"

#include <Socket/genericMessage.pb.h>

#include "foundation/logging/LogManager.h"
#include "protocol/Messages.h"

namespace game {
static constexpr const char* TeamSpace = "/team";
static constexpr double ConnectionTimeout = 10;
// The server's library speaks other protocols as well, and refuses whoever names none.
static constexpr const char* Protocol = "?EIO=4&transport=websocket";

SocketLine::SocketLine(const std::string& address, std::string authentication)
    : _socket({.Url = address + Protocol, .ConnectTimeout = ConnectionTimeout}),
      _packets({"/", TeamSpace}, std::move(authentication)) {
  // `_heard` is the last member, so the subscriptions are destroyed before the socket and the
  // packets they listen to.
  const auto hear = [this](auto& event, auto handler) { _heard.push_back(event.Subscribe({this, handler})); };
  hear(_socket.Heard, [this](const std::string& message, bool isBinary) { _packets.Hear(message, isBinary); });
  hear(_socket.Ended, [this](WebState state, const std::string& why) {
    Lose(state == WebState::ConnectionTimedOut ? Loss::TimedOut : Loss::Failed, why);
  });
  hear(_packets.OnSay, [this](const std::string& message, bool isBinary) { _socket.Say(message, isBinary); });
  hear(_packets.OnPaceKnown, [this](double seconds) { _socket.SetLongestSilence(seconds); });
  hear(_packets.OnSpaceOpened,
       [this](const std::string& space, const std::string& session) { OnSpaceOpened(space, session); });
  // One space is of no use without the other.
  hear(_packets.OnSpaceRefused, [this](const std::string&, const std::string& why) { Lose(Loss::Failed, why); });
  hear(_packets.OnSpaceClosed, [this](const std::string&) { Lose(Loss::Failed, "the server has ended it"); });
  hear(_packets.OnMessage, [this](const std::string& name, const std::string& bytes) { OnMessage(name, bytes); });
  Routines::Instance().Start(GiveUp());
}

// The server may also stay silent after the socket has connected.
Routine SocketLine::GiveUp() {
  co_await Seconds(ConnectionTimeout);
  // Does nothing after an earlier failure, because Lose ignores a second call.
  if (!_isOpen) Lose(Loss::TimedOut, "");
}
void SocketLine::OnSpaceOpened(const std::string& space, const std::string& session) {
  // The space "/" opens too, but only the team's space makes the line open.
  if (space != TeamSpace) return LogManager::LogInfo(LogTag::Socket, "Connected! Session ID:{}", session);
  if (!std::exchange(_isOpen, true)) OnOpened();
}
void SocketLine::Lose(Loss otherwise, const std::string& why) {
  if (std::exchange(_isLost, true)) return;
  // An open line reports Ended whatever the caller passes. If the server closes a space, Failed is
  // passed: before the opening it stays Failed, afterwards it becomes Ended.
  const Loss loss = std::exchange(_isOpen, false) ? Loss::Ended : otherwise;
  if (loss == Loss::Ended) LogManager::LogInfo(LogTag::Socket, "Disconnected! {}", why);
  if (loss == Loss::TimedOut)
    LogManager::LogWarning(LogTag::Socket, "Socket connection timed out after {0}s!", ConnectionTimeout);
  if (loss == Loss::Failed)
    LogManager::LogWarning(LogTag::Socket, "Error occured on socket connection! Error: {}", why);
  // The listener may destroy this line, as SocketService does, so no member may be used after this
  // call.
  OnLost(loss);
}

void SocketLine::Ask(int id, SocketQuestion question) {
  socketpb::GenericMessage message;
  message.set_id(id);
  message.set_type(socketpb::MessageTypes(question.Type));
  message.set_data(std::move(question.Data));
  // Stored before sending, so that an answer finds it. The data has already moved into the
  // message; only the type, the callback and the hand-out flag are still needed. An id must not be
  // waiting already, since emplace would keep the older question.
  _awaiting.emplace(id, Asked{std::move(question)});
  _packets.Emit(TeamSpace, "client-request", message.SerializeAsString());
  Routines::Instance().Start(GiveUpQuestion(id));
}
Routine SocketLine::GiveUpQuestion(int id) {
  co_await Seconds(AnswerTimeout);
  const auto asked = _awaiting.find(id);
  if (asked == _awaiting.end()) co_return;
  // A copy, because erasing the entry would destroy the callback before it is called.
  const auto onAnswer = asked->second.OnAnswer;
  asked->second.IsLate = true;
  // A hand-out stays, so its OnAnswer can be called twice: now with NoAnswer, and again when the
  // late answer comes.
  if (!asked->second.IsHandOut) _awaiting.erase(asked);
  onAnswer(SocketQuestion::NoAnswer, "");
}
void SocketLine::Leave() {
  std::erase_if(_awaiting, [](const auto& asked) { return !asked.second.IsHandOut; });
}
bool SocketLine::AwaitsHandOut() const {
  return _isOpen && std::ranges::any_of(
                        _awaiting, [](const auto& asked) { return asked.second.IsHandOut && !asked.second.IsLate; });
}

void SocketLine::OnMessage(const std::string& name, const std::string& bytes) {
  const auto message = ParseMessage<socketpb::GenericMessage>(bytes);
  if (!message) return LogManager::LogWarning(LogTag::Socket, "A message cannot be read");
  if (name == "server-notification") return OnNotification(message->type(), message->data());
  if (name != "server-response") return;
  // Taking the entry out makes GiveUpQuestion find nothing later, and keeps the question alive
  // during its callback.
  const auto asked = _awaiting.extract(message->id());
  if (!asked)
    return LogManager::LogWarning(LogTag::Socket, "Unexpected reply message arrived with id: {0} type: {1}",
                                  message->id(), LogName(message->type()));
  const SocketQuestion& question = asked.mapped();
  // A question of type 4 expects an answer of type 5. With any other type the callback gets
  // UnexpectedAnswer instead of the server's code.
  const bool isExpected = message->type() == question.Type + 1;
  question.OnAnswer(isExpected ? message->resultcode() : SocketQuestion::UnexpectedAnswer, message->data());
}
}  // namespace game
