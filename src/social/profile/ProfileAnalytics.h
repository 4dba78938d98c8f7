#pragma once
#include "social/profile/ProfileViewModel.h"

namespace game::GameAnalytics {
// The player looks at his profile, and begins with that tab.
void SendProfileShownEvt(bool fromTutorial, ProfileTabType tab);
void SendProfileCloseEvt(const ProfileViewModel& before, const ProfileViewModel& after);
}  // namespace game::GameAnalytics
