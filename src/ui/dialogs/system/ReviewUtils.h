#pragma once

namespace game {
// When the player is asked for a rating in the store.
class ReviewUtils {
 public:
  // True once, after one of a few levels, and only with a connection.
  static bool ShouldShowRateUsDialog(int levelNo);
  static void ShowReviewDialog();
  // Opens the dialog for players who do not like the game.
  static void ShowFeedbackDialog();
  static void SetRateUsDialogAsShown();
};
}  // namespace game
