#pragma once

namespace game {
// The player says his age once, if the law asks for it.
class AgeVerificationUtils {
 public:
  static bool NeedAgeVerification();
  // Registers the dialog for the home screen.
  static void TryShowAgeVerificationDialog();
  // 0 is the youngest, who cannot go on.
  static void OnAgeVerificationComplete(int ageSegment);
};
}  // namespace game
