#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "player/SocialAccountType.h"

namespace game {
// Tells how sign-ins and sign-outs have ended. It remembers who has begun one, since the game begins anew in between.
class SocialAnalytics {
 public:
  // "Google", as events, logs and templates write it.
  static std::string NameOf(SocialAccountType account);
  // None where the player has no such account.
  static std::string IdOf(SocialAccountType account);

  // With None the player signs out.
  void Begin(SocialAccountType account);
  // Only once for each beginning.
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
