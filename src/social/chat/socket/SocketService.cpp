/*
 * Holds at most one current line and turns its opening, loss and messages into events for the
 * chat. Connect uses up the stored token, so SetAuthenticationData must come before each new line.
 * Close itself is silent; its callers decide which event follows. A line that still waits for a
 * hand-out lives on in a routine after it has been left.
 */
#include "social/chat/socket/SocketService.h"

#include <fmt/format.h>

#include "foundation/app/Settings.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "social/chat/socket/GameSocketService.h"
#include "social/chat/socket/SocketLine.h"

namespace game {
namespace {
struct SocialSettings : Record {
  std::string Address;  // of the chat's server
  FIELDS(Record, Address)
};
}  // namespace

SocketService::SocketService() = default;
SocketService::~SocketService() = default;

// A new token ends the present line. Whoever uses it is told by an event, and opens the next one.
void SocketService::SetAuthenticationData(int64_t teamId, const std::string& token) {
  // Read before Close, which empties `_line`.
  const bool wasConnected = IsConnected(), wasOpening = _line && !wasConnected;
  Close();
  // Stored before the events below, so that a listener that connects at once takes the new token.
  _authentication = fmt::format(R"({{"team_id":{},"token":{}}})", teamId, ToJsonString(token));
  if (wasConnected) OnTeamDisconnect();
  if (wasOpening) OnConnectionError();
}

void SocketService::Connect() {
  // A line that is still opening counts too, so a second call does not use up a token.
  if (_line) return;
  const std::string address = Settings::Section<SocialSettings>("Social").Address;
  LogManager::LogInfo(LogTag::Socket, "Connecting to {0}", address);
  _line = std::make_unique<SocketLine>(address, std::exchange(_authentication, {}));
  _opened = _line->OnOpened.Subscribe({this, [this] { OnTeamConnect(); }});
  _lost = _line->OnLost.Subscribe({this, [this](SocketLine::Loss loss) {
    // Taken out of `_line` before the events, because Connect returns at once while `_line` is
    // set.
    const auto lost = std::move(_line);
    if (loss == SocketLine::Loss::Ended) OnTeamDisconnect();
    if (loss == SocketLine::Loss::TimedOut) OnConnectionTimeout();
    if (loss == SocketLine::Loss::Failed) OnConnectionError();
  }});
  _notified = _line->OnNotification.Subscribe({this, [](int type, const std::string& data) {
    GameSocketService::Instance().ResolveServerNotification(type, data);
  }});
}
bool SocketService::IsConnected() const {
  return _line && _line->IsOpen();
}
void SocketService::Disconnect() {
  const bool wasConnected = IsConnected();
  if (wasConnected)
    LogManager::LogInfo(LogTag::Socket, "Disconnecting from {0}", Settings::Section<SocialSettings>("Social").Address);
  Close();
  if (wasConnected) OnTeamDisconnect();
}
void SocketService::Reset() {
  _authentication.clear();
  Close();
}

void SocketService::Close() {
  // Ended first, so that a line kept for its hand-outs can no longer report to this service.
  _opened.End();
  _lost.End();
  _notified.End();
  auto line = std::move(_line);
  if (!line) return;
  line->Leave();
  if (line->AwaitsHandOut()) Routines::Instance().Start(CloseWhenHeard(std::move(line)));
}
Routine SocketService::CloseWhenHeard(std::unique_ptr<SocketLine> line) {
  // The routine owns the line and destroys it when the wait is over. A hand-out that is late no
  // longer counts, which bounds the wait.
  co_await WhenOver([&line] { return !line->AwaitsHandOut(); });
}

void SocketService::Ask(SocketQuestion question) {
  // Even without a line the callback comes later, never inside this call.
  if (!IsConnected()) return void(Routines::Instance().Start(FailLater(std::move(question))));
  _line->Ask(++_lastId, std::move(question));
}
Routine SocketService::FailLater(SocketQuestion question) {
  co_await Seconds(SocketLine::AnswerTimeout);
  question.OnAnswer(SocketQuestion::NoAnswer, "");
}
}  // namespace game
