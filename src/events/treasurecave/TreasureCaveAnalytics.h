#pragma once
namespace game::GameAnalytics {
inline void SendTreasureCaveJoinChallengeData() {}
inline void SendTreasureCaveResultData() {}
inline void SendTreasureCaveDialogOpenData(int, int) {}
}  // namespace game::GameAnalytics
