#pragma once
#include <cstdint>
#include <memory>

#include "foundation/scopes/Service.h"

namespace game {
class SocketLine;
struct SocketQuestion;

// The line over which the player's team talks. It opens and closes when the chat says so, and never by itself. Each one
// takes a token of its own, which the server hands out with what it says of the player's team.
class SocketService final : public Service<SocketService, ServiceScopeType::ApplicationScope> {
 public:
  SocketService();
  ~SocketService() override;

  void SetAuthenticationData(int64_t teamId, const std::string& token);
  // Whether there is a token that no line has taken yet.
  bool AuthenticationDataExist() const { return !_authentication.empty(); }

  // Without a server or a token it fails, though not inside the call.
  void Connect();
  void Disconnect();
  // The player has no team any more: closes the line without a word.
  void Reset() override;
  bool IsConnected() const;

  Event<> OnTeamConnect;
  Event<> OnConnectionTimeout, OnConnectionError;  // instead of it
  Event<> OnTeamDisconnect;                        // the line was there, and has ended

  // Without a line there is no answer.
  void Ask(SocketQuestion question);

 private:
  void Close();
  // It only waits for what the server has given away already.
  Routine CloseWhenHeard(std::unique_ptr<SocketLine> line);
  Routine FailLater(SocketQuestion question);

  std::string _authentication;        // never leaves this class but for the server
  std::unique_ptr<SocketLine> _line;  // opening, or open
  Subscription _opened, _lost, _notified;
  int _lastId = 0;
};
}  // namespace game
