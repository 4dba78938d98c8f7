#pragma once

namespace game {
// Remembers that the server does not offer the game in the country of the player, and tells him at each start, until
// the server answers him again.
class CountryRestrictionUtils {
 public:
  static void OnCountryRestrictionResponseReceived();
  static void OnAnswerReceived();
  static void TryShowCountryRestrictionPopup();
};

// Remembers whether the server has banned the player. Only his account is banned, so whoever has played here before it
// goes on. If there is nobody, a dialog says it and ends the play.
class FullBanUtils {
 public:
  static void OnFullBanResponseReceived(bool isBanned);
  static void TryShowFullBanDialog();
};
}  // namespace game
