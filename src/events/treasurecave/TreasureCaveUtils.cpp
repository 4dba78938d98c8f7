/*
 * Reduces the nickname to its Unicode letters in capitals: "Ann_7" becomes "ANN", "123" stays as
 * it is, and an empty name gives "P".
 */
#include "events/treasurecave/TreasureCaveUtils.h"

#include <re2/re2.h>

#include "engine/texts/Texts.h"
#include "player/UserService.h"

namespace game {
std::string TreasureCaveUtils::GetEligiblePlayerName() {
  const std::string name = UserService::Instance().Nickname();
  if (name.empty()) return "P";
  std::string letters = name;
  re2::RE2::GlobalReplace(&letters, R"(\P{L})", "");
  return Texts::Instance().ToUpper(letters.empty() ? name : letters);
}
}  // namespace game
