#pragma once
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Single.h"

namespace engine {
// Letters between the player and the support team.
class SupportKit : public Single<SupportKit> {
 public:
  virtual ~SupportKit() = default;

  // How the kit behaves on a phone, by its own names: {"enableLogging", "no"}.
  using Options = std::map<std::string, std::variant<std::string, int>>;
  virtual void Start(const std::string& id, const std::string& domain, Options options = {}) = 0;
  virtual bool IsStarted() const = 0;

  // `proof` is signed by the game server. Without it, anybody who knows the id could read the player's letters.
  virtual void SignIn(const std::string& userId, const std::string& name, const std::string& proof) = 0;
  virtual void SignOut() = 0;
  virtual void SetPushToken(std::string token) = 0;

  // What the support team is told of the player.
  struct Facts {
    std::map<std::string, std::string> Named;
    std::vector<std::string> Tags;
  };
  // Shows the help pages or, with `conversation`, the letters.
  virtual void Show(bool conversation, Facts facts, const Options& options = {}) = 0;

  // Asks for the number of unread letters, which comes by UnreadChanged.
  virtual void AskUnread() = 0;
  Event<int> UnreadChanged;
  // The player has written the first letter of a conversation.
  Event<> ConversationStarted;
};
}  // namespace engine
