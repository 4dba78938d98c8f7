#pragma once

namespace game {
// Remembers that the server does not offer the game in the country of the player, and tells him at each start.
class CountryRestrictionUtils {
 public:
  static void OnCountryRestrictionResponseReceived();
  static void TryShowCountryRestrictionPopup();
};

// Remembers whether the server has banned the player. While he is banned, a dialog tells him so and ends the play.
class FullBanUtils {
 public:
  static void OnFullBanResponseReceived(bool isBanned);
  static void TryShowFullBanDialog();
};
}  // namespace game
