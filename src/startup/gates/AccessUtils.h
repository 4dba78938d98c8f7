#pragma once

namespace game {
// The server has said that the game is not offered in the player's country. That stays, and he is told at each start.
class CountryRestrictionUtils {
 public:
  static void OnCountryRestrictionResponseReceived();
  static void TryShowCountryRestrictionPopup();
};

// The server has shut the player out, or let him in again.
class FullBanUtils {
 public:
  static void OnFullBanResponseReceived(bool isBanned);
  static void TryShowFullBanDialog();
};
}  // namespace game
