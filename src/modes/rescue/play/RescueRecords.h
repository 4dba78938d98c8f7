#pragma once
#include "foundation/Namespace.h"

namespace game {
enum class RescueLevelDialogType { LevelStart, Retry };
enum class RescueLevelDialogActionType { Play, Skip, Close };

// Analytics events of rescue levels.
namespace GameAnalytics {
// What the player has chosen in the dialog before a level, or after a lost one.
void SendRescueLevelActionEvt(RescueLevelDialogType dialogType, RescueLevelDialogActionType action);
// Call this while the session is open.
void SendRescueLevelEndEvt(bool isWin);
}  // namespace GameAnalytics
}  // namespace game

template <>
struct engine::EnumNames<game::RescueLevelDialogType> {
  static constexpr std::string_view Names[] = {"LevelStart", "Retry"};
};
template <>
struct engine::EnumNames<game::RescueLevelDialogActionType> {
  static constexpr std::string_view Names[] = {"Play", "Skip", "Close"};
};
