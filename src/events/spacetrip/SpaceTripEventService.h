#pragma once
#include "analytics/events/SpaceTripRecords.h"
#include "database/dao/events/EventDaos.h"
#include "database/dao/events/SpaceTripMetaDao.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "events/spacetrip/SpaceTripEventData.h"
#include "foundation/containers/LockCounter.h"
#include "player/ClaimService.h"
#include "player/DelayedRewardService.h"

namespace card::protobuf::messages {
class SpaceTripMetaData;
}

namespace game {
// Saved levels contain these numbers.
enum class SpaceTripEventState {
  NotAvailable,
  NotShown,        // the player has never seen it
  WaitingForMeta,  // for the server to say whether the player takes part
  WaitingForLevelRequirement,
  WaitingForJoin,
  Playing,
  FinishedWithExtraBall,  // the last chance: balls are left, and time or steps are not
  ShowingFinished,        // until the end of the next level
  Completed
};

// The space trip. Won levels bring balls, more of them the longer the player wins in a row. He shoots them over a board
// of bumpers, and what they score leads from one reward to the next.
class SpaceTripEventService final
    : public CatalogueEventServiceBase<SpaceTripEventService, SpaceTripEventDao, SpaceTripEventData, SpaceTripMetaDao> {
 public:
  static constexpr int MaxStreakStep = 4;
  // The balls that a won level brings after so many others in a row: 1, 2, 4, 6, 10.
  static int GetProgressMultiplier(int winStreak);

  int GetEventType() const override { return EventType::SpaceTrip; }
  int UnlockLevel() const override;
  bool IsOpenAndAvailable() override;
  bool IsReadyToOpenFirstTime() override { return GetState() == SpaceTripEventState::NotShown; }
  bool CanBlockOthersInSamePlace() override { return GetState() == SpaceTripEventState::WaitingForMeta; }

  // Computes the state, which also depends on the previous one, and raises OnEventStateChanged if it has changed.
  SpaceTripEventState GetState();
  bool IsPlaying() { return GetState() == SpaceTripEventState::Playing; }
  bool IsJoinDialogShown() const;

  // How far the player is; 0 while he does not take part.
  int CurrentSegment() const { return Meta().Segment; }
  int CurrentTotalProgress() const { return Meta().TotalProgress; }
  int CurrentRelativeProgress() const;  // towards the next step
  int CurrentBallCount() const { return Meta().BallCount; }
  int LastClaimedStep() const { return Meta().LastClaimedStep; }
  int CurrentWinStreak() const { return Meta().WinStreak; }
  int LastDialogSeenLevel() const { return Meta().LastDialogSeenLevel; }
  bool IsInfoDialogFirstTimeOpening() const { return CurrentMeta() && !Meta().HasSeenInfoDialog; }
  // -1 while he does not take part.
  int CurrentSyncId() const { return CurrentMeta() ? Meta().SyncId : -1; }
  // The win streak with which the current level began. The level resets it until it is won.
  int CachedWinStreak() const { return _cachedWinStreak; }

  // All that analytics may ask.
  SpaceTripInfo Info() const;

  // The steps of the player's segment; null if the event has no such segment, or without an event.
  const SpaceTripSegmentData* CurrentSegmentData() const;
  int TotalStepCount() const;
  int GetStepTarget(int step) const;  // steps past the last one have its target
  RewardData GetStepReward(int step) const;
  RewardData GetGrandPrizeReward() const { return GetStepReward(TotalStepCount() - 1); }
  bool IsAllStepsCompleted() const;

  // Another device may have played on: until the server has said how far the player is, nothing is paid, and the board
  // stays closed.
  bool IsInDoubt() const;
  // Called by the board.
  void SetBallCount(int count);
  // Pays for the steps that `totalProgress` reaches, and after the last step for the balls that are left.
  void SetTotalProgressAndClaimSteps(int totalProgress);
  // Turns the balls that are left into their reward.
  void ClaimExtraBallReward();
  int LastSetBallMultiplierIndex = 0;  // kept as long as the game runs

  // The balls that were turned into a reward, until the player has seen that. Another event may have come meanwhile.
  struct Conversion {
    int Balls = 0;
    RewardData Reward = {};
    DelayedRewardHold Hold = {};  // until it flies to its counter
  };
  static constexpr const char* ConversionClaim = "SpaceTripBallConversion";
  int ConvertedBallCount() const { return _conversion.Balls; }
  Conversion TakeConversion() { return std::exchange(_conversion, {}); }

  void TryJoinEvent();
  // The player has not looked at the board for so many levels that he may be reminded of it; three times at most.
  bool IsInfoDue();
  void OnInfoAutomaticallyShown();
  void OnInfoOrJoinDialogShown();
  void SetHasInfoDialogSeen();
  // True once, when the player's first space trip begins and the board needs to be explained.
  bool TryConsumeTutorial();
  // Keeps this event the current one while its board is open.
  LockHold HoldEvent() { return _board.Hold(); }
  // The player has looked at the board after the event's end.
  bool DidSawDialogAfterEventEnd = false;

  Event<> OnEventStateChanged, OnBallCountSet, OnEventDialogShown;
  Event<int> OnBallStepRewardClaimed;  // the balls that a step has brought
  Event<> OnSyncedInfoReceived;        // the server has corrected the player's state: an open board is outdated

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnLevelStart() override;
  void OnLevelResume() override;
  void OnLevelWon(int starCount) override;
  void OnLevelLost() override;
  void OnLevelEnd() override;
  void OnFullSync() override;
  void OnTimeHack() override;

  // For the event's commands. `changeCount` is the value of _changeCount when the server was asked.
  void OnInfoReceived(const card::protobuf::messages::SpaceTripMetaData& info, bool isFullSync, int changeCount);
  void OnNotJoined();
  void OnJoined(const card::protobuf::messages::SpaceTripMetaData& info, bool isNew, bool isFirstInLifetime);
  void OnStateStored(int64_t eventId, int syncId);
  void OnStateRefused();

 private:
  void OnCatalogueStored(bool isCurrentEventChanged) override;
  void OnCurrentEventShown() override { TryJoinEvent(); }
  void ChooseEvent();
  static Row FindLastChance();
  void Forget();
  SpaceTripEventState FindState() const;
  void GetEventInfo();

  SpaceTripMetaEntity Meta() const;
  void Store(const SpaceTripMetaDao::Row& meta);
  void CreateMeta(const card::protobuf::messages::SpaceTripMetaData& info);
  void SendState();

  std::pair<int, int> StepAndProgress(int totalProgress) const;
  void Claim(const std::vector<RewardData>& rewards, const ClaimReason& reason, const std::function<void()>& mark,
             bool isSeenArriving);
  void ConvertBalls();

  SpaceTripEventState _state{};
  bool _staysFinished = false;
  bool _didReceiveAnyGetInfoReply = false;
  bool _syncNeeded = false;  // the server has refused the player's state
  int _changeCount = 0;      // counts the states sent, to recognise answers that are older
  int _cachedWinStreak = 0;
  Conversion _conversion;
  bool _isStreakAtRisk = false;  // in a running level
  LockCounter _board{"space trip board"};
};
}  // namespace game
