#include "engine/desk/DeskSignInKit.h"

#include <algorithm>

#include "engine/desk/SystemSheet.h"

namespace engine {
void DeskSignInKit::SignIn(const std::string& provider, Ended onEnded, const std::vector<AuthorizationScope>& scopes) {
  _askedFor = scopes;
  const auto answered = [provider, scopes, onEnded = std::move(onEnded)](int answer) {
    constexpr const char* people[] = {"ada", "ben"};
    if (answer >= int(std::size(people))) return onEnded({});
    const std::string who = provider + "-" + people[answer];
    Proof proof{who, "token-of-" + who};
    if (std::ranges::count(scopes, AuthorizationScope::FullName)) proof.DisplayName = people[answer];
    if (std::ranges::count(scopes, AuthorizationScope::Email)) proof.Email = who + "@example.com";
    onEnded(proof);
  };
  SystemSheet::Instance().Ask("Who signs in with " + provider + "?", {"Ada", "Ben", "Nobody"}, {this, answered});
}
}  // namespace engine
