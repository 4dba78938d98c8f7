#pragma once

namespace game {
// When the player is asked for a rating in the store.
class ReviewUtils {
 public:
  // True after a few selected levels, if there is a connection and the player has not been led to the store's rating
  // dialog yet.
  static bool ShouldShowRateUsDialog(int levelNo);
  static void ShowReviewDialog();
  // Opens the dialog for players who do not like the game.
  static void ShowFeedbackDialog();
  static void SetRateUsDialogAsShown();
};
}  // namespace game
