#pragma once

namespace game {
// Reports contain these numbers.
enum class SuperBallDialogType { Inactive, Active, Claim, Lesson };

namespace GameAnalytics {
void SendSuperBallDialogShownData(SuperBallDialogType dialogType);
}
}  // namespace game
