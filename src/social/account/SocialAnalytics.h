#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "player/SocialAccountType.h"

namespace game {
// Analytics events about sign-ins and sign-outs. Remembers who has begun one, because the game restarts, maybe as
// another player, before it has ended.
class SocialAnalytics {
 public:
  // "Google", as events, logs and templates write it.
  static std::string NameOf(SocialAccountType account);
  // Empty if the player has no such account.
  static std::string IdOf(SocialAccountType account);

  // With None the player signs out.
  void Begin(SocialAccountType account);
  // These report the end only once after each Begin.
  void TrySendSignIn(SocialAccountType account, bool isDone);
  void TrySendSignOut();

 private:
  void Send(SocialAccountType account, const char* what, const std::string& id) const;

  bool _hasBegun = false;
  int64_t _userId = 0;
  int _level = 0;
  std::map<SocialAccountType, std::string> _ids;
};
}  // namespace game
