#pragma once
#include <string>
#include <vector>

namespace game {
// How the super ball is earned, and what it can do.
struct SuperBallData {
  bool IsAvailable = true;
  int UnlockLevel = 100;
  bool ShouldShowUnlockView = false;       // a grey tile before that level
  int MatchCount = 5;                      // matches that fill its charger
  int TimeReductions = 35;                 // seconds in which a full charge is lost; 0 keeps it
  int SuperPowerRocket = 4;                // threes that one ball strikes
  std::vector<float> TimeAdditionRatio{};  // only reported

  // If `text` cannot be read, or its numbers are not usable, the ball is not available, and an error is logged.
  static SuperBallData Parse(const std::string& text);
  // Whether a charger can be filled, and its ball strikes something.
  static bool AreNumbersUsable(int matchCount, int superPowerRocket);
};
}  // namespace game
