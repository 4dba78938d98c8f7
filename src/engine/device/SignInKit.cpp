#include "engine/device/SignInKit.h"

#include "engine/device/SystemSheet.h"

namespace engine {
void SignInKit::SignIn(const std::string& provider, Ended onEnded) {
  const auto answered = [provider, onEnded = std::move(onEnded)](int answer) {
    constexpr const char* people[] = {"ada", "ben"};
    if (answer >= int(std::size(people))) return onEnded({});
    const std::string who = provider + "-" + people[answer];
    onEnded(Proof{who, "token-of-" + who});
  };
  SystemSheet::Instance().Ask("Who signs in with " + provider + "?", {"Ada", "Ben", "Nobody"}, {this, answered});
}
}  // namespace engine
