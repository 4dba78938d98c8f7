#pragma once
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Single.h"

namespace engine {
// Letters between the player and the support team. A desktop only asks whether he writes one, and reports an answer.
class SupportKit : public Single<SupportKit>, public Life {
 public:
  // How the kit behaves on a phone, by its own names: {"enableLogging", "no"}.
  using Options = std::map<std::string, std::variant<std::string, int>>;
  void Start(const std::string& id, const std::string& domain, Options options = {});
  bool IsStarted() const { return !_domain.empty(); }

  // `proof` is signed by the game server. Without it, anybody who knows the id could read the player's letters.
  void SignIn(const std::string& userId, const std::string& name, const std::string& proof);
  void SignOut() { _userId.clear(); }
  const std::string& UserId() const { return _userId; }
  void SetPushToken(std::string token) { _pushToken = std::move(token); }
  const std::string& PushToken() const { return _pushToken; }

  // What the support team is told of the player.
  struct Facts {
    std::map<std::string, std::string> Named;
    std::vector<std::string> Tags;
  };
  // Shows the help pages or, with `conversation`, the letters.
  void Show(bool conversation, Facts facts, const Options& options = {});
  const Facts& ShownFacts() const { return _facts; }
  // All that were given so far.
  const Options& GivenOptions() const { return _options; }

  // Asks for the number of unread letters, which comes by UnreadChanged.
  void AskUnread() { UnreadChanged(_unread); }
  Event<int> UnreadChanged;
  // The player has written the first letter of a conversation.
  Event<> ConversationStarted;

 private:
  std::string _domain, _userId, _pushToken;
  Facts _facts;
  Options _options;
  int _unread = 0;
};
}  // namespace engine
