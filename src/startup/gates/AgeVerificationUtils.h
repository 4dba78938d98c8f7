#pragma once

namespace game {
// Where the law asks for the player's age, he says it once.
class AgeVerificationUtils {
 public:
  static bool NeedAgeVerification();
  // Registers the dialog for the home screen.
  static void TryShowAgeVerificationDialog();
  // 0 is the youngest, who cannot go on.
  static void OnAgeVerificationComplete(int ageSegment);
};
}  // namespace game
