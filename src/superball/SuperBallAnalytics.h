#pragma once

namespace game {
// The numbers are reported.
enum class SuperBallDialogType { Inactive, Active, Claim, Lesson };

namespace GameAnalytics {
void SendSuperBallDialogShownData(SuperBallDialogType dialogType);
}
}  // namespace game
