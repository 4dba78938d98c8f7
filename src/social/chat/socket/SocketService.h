#pragma once
#include <cstdint>
#include <memory>

#include "foundation/scopes/Service.h"

namespace game {
class SocketLine;
struct SocketQuestion;

// The line over which the player's team talks. The chat opens and closes it; it never reconnects by itself. Each line
// needs a new token, which SocialService::GetSocialInfo brings.
class SocketService final : public Service<SocketService, ServiceScopeType::ApplicationScope> {
 public:
  SocketService();
  ~SocketService() override;

  void SetAuthenticationData(int64_t teamId, const std::string& token);
  // Whether there is a token that no line has taken yet.
  bool AuthenticationDataExist() const { return !_authentication.empty(); }

  // Without a server or a token the line fails, but only after this call.
  void Connect();
  void Disconnect();
  // The player has no team any more: closes the line without an event.
  void Reset() override;
  bool IsConnected() const;

  Event<> OnTeamConnect;
  Event<> OnConnectionTimeout, OnConnectionError;  // instead of OnTeamConnect
  Event<> OnTeamDisconnect;                        // an open line has ended

  // Without a line, the question fails after the usual time.
  void Ask(SocketQuestion question);

 private:
  void Close();
  // Keeps a line that was left until the answers to its hand-outs have come.
  Routine CloseWhenHeard(std::unique_ptr<SocketLine> line);
  Routine FailLater(SocketQuestion question);

  std::string _authentication;        // the token, which only the server may see
  std::unique_ptr<SocketLine> _line;  // opening, or open
  Subscription _opened, _lost, _notified;
  int _lastId = 0;
};
}  // namespace game
