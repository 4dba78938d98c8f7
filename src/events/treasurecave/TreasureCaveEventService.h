#pragma once
#include <vector>

#include "database/dao/events/EventDaos.h"
#include "database/dao/events/TreasureCaveMetaDao.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "events/treasurecave/TreasureCaveData.h"
#include "events/treasurecave/TreasureCaveJoinPopup.h"
#include "social/profile/ProfileViewModel.h"

namespace card::protobuf::messages {
class TreasureCaveInfoMeta;
}

namespace game {
enum class TreasureCaveEventState {
  NotAvailable,
  NotShown,        // the player has never seen it
  WaitingForJoin,  // the server has not yet said that the player takes part
  WaitingForLevelRequirement,
  WaitingForTutorial,  // like WaitingForStart, but the player has yet to see the lesson
  WaitingForCooldown,  // the player has lost, and may not try again yet
  WaitingForStart,
  Finished,  // the player has won, or there is no time for another try
  Playing,
  ChallengeWon,   // until the player has taken the prize
  ChallengeLost,  // until the player knows
};

// The treasure cave: 100 players enter it, and each has to win some levels in a row. A player who loses one is out, and
// those who reach the end share the treasure. The other 99 are simulated (TreasureCaveBots.h).
class TreasureCaveEventService final : public CatalogueEventServiceBase<TreasureCaveEventService, TreasureCaveEventDao,
                                                                        TreasureCaveData, TreasureCaveMetaDao> {
 public:
  static constexpr int TotalPlayerCount = 100;

  int GetEventType() const override { return EventType::TreasureCave; }
  int UnlockLevel() const override;

  TreasureCaveEventState GetState() const;
  bool IsPlaying() const { return GetState() == TreasureCaveEventState::Playing; }
  bool IsChallengeWon() const;  // and the prize can be paid now
  bool IsChallengeLost() const { return GetState() == TreasureCaveEventState::ChallengeLost; }
  bool IsOnChallenge() const { return GetState() >= TreasureCaveEventState::Playing; }
  // Uses only _state: GetState would read the player's data, which may be closed while scenes change.
  bool ShouldShowTreasureCaveLoading() const { return _state == TreasureCaveEventState::Playing; }
  bool IsWaitingForTutorial() const { return GetState() == TreasureCaveEventState::WaitingForTutorial; }
  bool CanJoinChallenge() const {
    return IsWaitingForTutorial() || GetState() == TreasureCaveEventState::WaitingForStart;
  }

  // For the tile.
  bool IsOpenAndAvailable() override;
  bool IsReadyToOpenFirstTime() override { return GetState() == TreasureCaveEventState::NotShown; }
  bool CanBlockOthersInSamePlace() override { return GetState() == TreasureCaveEventState::WaitingForJoin; }
  bool ShouldShowTutorial() override;
  void SetTutorialAsShown() override;
  // The player has seen a dialog of this event.
  bool IsJoinDialogSeenForEvent() const;

  // How far the player is; all 0 before he takes part.
  int CurrentStep() const;
  int TotalStepCount() const;
  int TryCount() const;
  int CurrentSegmentIndex() const;
  // The step that the player has seen last. The path shows how he goes on from there.
  int LastSeenStep() const { return _lastSeenStep; }
  void OnProgressSeen() { _lastSeenStep = CurrentStep(); }
  // The player has won or lost a level since he has seen the path.
  bool ShouldShowInfoDialogAfterProgress() const;
  // How many players are still in after `step` steps, himself included: 100 at first.
  int GetPlayerCount(int step) const;
  // The opponents' looks.
  std::vector<ProfileViewModel> GetBots() const;

  // In seconds.
  int64_t ChallengeRemainingTime() const;
  int64_t CooldownDurationToJoin() const;
  int64_t GetRemainingCooldownDuration() const { return ChallengeRemainingTime() + CooldownDurationToJoin(); }

  // The whole treasure, and the share of each of so many winners.
  int RewardAmount() const;
  int GetWinnerPrizeAmount(int winnerCount) const;

  // Whether the invitation opens by itself after this level.
  bool ShouldRegisterAndCanRunJoinFlowTask() const;
  void OnJoinDialogShown(bool isByItself);
  // Called after any dialog of the event has opened: the event needs no introduction any more.
  void OnAnyEventDialogShown();

  // Lets the player enter the cave if the server agrees.
  void JoinChallenge(Callback<> onSuccess, Callback<> onFail);
  // Ends a challenge that is won or lost, and pays the prize.
  void TryFinishChallenge();
  bool TryFinishChallengeIfLost();

  // The server's answers.
  static int GetMostRecentSyncId(int eventId);
  void OnJoinSuccessReceived(const card::protobuf::messages::TreasureCaveInfoMeta& info, int syncId);
  bool OnJoinChallengeSuccessReceived(const card::protobuf::messages::TreasureCaveInfoMeta& info, int syncId);
  void OnMetaReceived(const card::protobuf::messages::TreasureCaveInfoMeta& info, int syncId);
  void OnMetaSyncNeeded(const card::protobuf::messages::TreasureCaveInfoMeta& info, int syncId);
  void OnEventFullSyncNeeded(const card::protobuf::messages::TreasureCaveInfoMeta& info, int syncId);

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnLevelStart() override;
  void OnLevelWon(int starCount) override;
  void OnLevelLost() override;
  void OnLevelEnd() override;
  void OnFullSync() override;
  void OnTimeHack() override { OnFullSync(); }
  void OnGameStateLoaded() override;

 private:
  using Info = card::protobuf::messages::TreasureCaveInfoMeta;
  using Meta = TreasureCaveMetaDao::Row;

  void OnCatalogueStored(bool isCurrentEventChanged) override;
  void OnCurrentEventShown() override;
  void ChooseEvent();
  bool IsOverForPlayer() override;
  void TryJoin();
  void TakeStreakBack();
  bool IsRemainingTimeEligibleToJoinChallenge() const;
  int WinStreak() const;

  bool IsForCurrentEvent(const Info& info);
  void TakeServerRecord(const Info& info, int syncId, bool syncAll);
  void Store(const Meta& meta);
  void StoreAndSend(const Meta& meta);
  void UpdateState();
  void FinishChallenge(bool isWon);

  void CountForJoinPopup(TreasureCaveJoinPopup::Behaviour what);

  TreasureCaveEventState _state{};  // at the last UpdateState
  // A level of the challenge is being played. Meanwhile the row has a streak of -1, and the real one waits in
  // GameplayCacheService.
  bool _isLevelRunning = false;
  int _lastSeenStep = 0;
  TreasureCaveJoinPopup _joinPopup;
  Subscription _secondPassed;
};
}  // namespace game

template <>
struct engine::EnumNames<game::TreasureCaveEventState> {
  static constexpr std::string_view Names[] = {"NotAvailable",
                                               "NotShown",
                                               "WaitingForJoin",
                                               "WaitingForLevelRequirement",
                                               "WaitingForTutorial",
                                               "WaitingForCooldown",
                                               "WaitingForStart",
                                               "Finished",
                                               "Playing",
                                               "ChallengeWon",
                                               "ChallengeLost"};
};
