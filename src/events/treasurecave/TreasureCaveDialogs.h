#pragma once
#include <memory>
#include <vector>

#include "engine/core/Callback.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
class DialogBase;

enum class TreasureCaveChallengeLostReason { None, Time, LevelFail };

// What the path through the cave shows: where the player was when he saw it last, and where he is now. Steps count from
// 0, the shore; players include himself while he is in.
struct TreasureCaveInfoViewData {
  int TotalLevels = 1;
  int LastSeenLevel = 0, CurrentLevel = 0;
  int LastSeenPlayerCount = 100, CurrentPlayerCount = 100;
  std::vector<ProfileViewModel> Bots{};
  TreasureCaveChallengeLostReason LostReason{};
  Callback<> OnClose{};

  bool HasProgressed() const { return LastSeenLevel != CurrentLevel; }
  bool IsLost() const { return LostReason != TreasureCaveChallengeLostReason::None; }
  bool IsWon() const { return CurrentLevel == TotalLevels; }
};

// Opens the dialogs of the treasure cave, if the event's state allows it. `onClose` is called in any case.
class TreasureCaveDialogs {
 public:
  static void OnEventDisplayClick();

  static void ShowJoinDialog(bool fromDisplay);
  // The player enters the cave: the search for his opponents takes the place of the invitation.
  static void TryJoinChallenge(DialogBase& invitation, bool isTutorial);
  static void ShowInfoDialog(bool fromDisplay, const Callback<>& onClose = {});
  // Also pays the prize.
  static void ShowResultDialog(bool fromDisplay, const Callback<>& onClose = {});
  static void ShowLoseDialog(const Callback<>& onClose = {});
  // Opens the one of these three that fits.
  static void ShowInfoDialogAfterProgress(const Callback<>& onClose);

 private:
  static void ShowOpponentSearchDialog(bool isTutorial);
  static void ShowCooldownDialog();
};
}  // namespace game
