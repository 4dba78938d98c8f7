#pragma once
#include "social/profile/ProfileViewModel.h"

namespace game::GameAnalytics {
// The player has opened his profile, on this tab.
void SendProfileShownEvt(bool fromTutorial, ProfileTabType tab);
void SendProfileCloseEvt(const ProfileViewModel& before, const ProfileViewModel& after);
}  // namespace game::GameAnalytics
