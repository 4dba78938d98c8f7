#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace game {
// What a phone says about the player's age.
struct AgeData {
  static constexpr int NoBound = -1;
  int Lower = NoBound, Upper = NoBound;    // in years
  std::string NativeVerificationStatus{};  // how the phone knows it, or why it does not
  std::string AgeApiVerificationStatus{};  // what the game makes of it: "Verified", "Restricted" or "Unknown"
  bool IsKnown = false;
  bool IsRetryPointless = false;  // this phone cannot know it
};

// "SUCCESS:0:18:25". The number says how the phone knows it.
AgeData ReadAndroidAgeData(std::string_view text);
// "SUCCESS:18:25:selfDeclared"
AgeData ReadIosAgeData(std::string_view text);
}  // namespace game
