#pragma once
#include <array>

#include "foundation/Namespace.h"

namespace game {
// Tells which switches of the settings are on: once in an installation, and whenever the player changes one.
class GeneralPreferencesAnalytics {
 public:
  using Switches = std::array<bool, 6>;
  static Switches GetSwitches();
  static void SendChanges(const Switches& before);
  // Does nothing until the server knows the player.
  static void TrySendInitialPreferenceAnalytics();
};
}  // namespace game
