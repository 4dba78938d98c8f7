#pragma once
#include "database/dao/events/EventDaos.h"
#include "database/dao/events/JetpackRideMetaDao.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "events/jetpackride/JetpackRideEventData.h"

namespace card::protobuf::messages {
class GetJetpackRideInfoResponseMessage;
class SetJetpackRideStateMessage;
}  // namespace card::protobuf::messages

namespace game {

// The save of a level holds these values as numbers.
enum class JetpackRideEventState {
  NotAvailable,
  NotShown,        // the player has never seen its tile
  WaitingForMeta,  // the server has yet to say how far he is
  WaitingForLevelRequirement,
  Playing,
  WaitingForClaim,  // it is over, or all checkpoints are passed, and rewards are left
  Finished          // until the player has seen that
};

// The jetpack ride. Each won level leads a step up, past ten checkpoints with rewards, and a lost one leads back to the
// last checkpoint.
class JetpackRideEventService final : public CatalogueEventServiceBase<JetpackRideEventService, JetpackRideEventDao,
                                                                       JetpackRideEventData, JetpackRideMetaDao> {
 public:
  int GetEventType() const override { return EventType::JetpackRide; }
  int UnlockLevel() const override;
  // Depends on the clock. A new state is told through OnCurrentEventChanged.
  JetpackRideEventState GetState();
  bool IsPlaying() { return GetState() == JetpackRideEventState::Playing; }

  bool IsOpenAndAvailable() override { return GetState() >= JetpackRideEventState::WaitingForLevelRequirement; }
  bool IsReadyToOpenFirstTime() override { return GetState() == JetpackRideEventState::NotShown; }
  bool CanBlockOthersInSamePlace() override { return GetState() == JetpackRideEventState::WaitingForMeta; }
  bool ShouldShowTutorial() override;

  // Empty without an event.
  const JetpackRideCheckpoints& CurrentCheckpoints() const;
  int CurrentSegment() const;
  // In steps from the ground.
  int CurrentProgress() const;
  int RequiredTotalProgress() const;
  int GetClosestPassedCheckpoint() const;
  bool HasCompletedAllCheckpoints() const;
  int GetRewardCountWaitingForClaim() const;
  bool IsCheckpointClaimed(int index) const;

  // The level that is played, or was played last.
  struct LastLevel {
    bool IsCounted = false;  // it has begun while the event was played
    int ProgressBefore = 0;
    bool IsWon = false, IsLost = false;
  };
  // Whether this level counts, and has been neither won nor lost yet.
  bool IsLevelOpen() const { return _lastLevel.IsCounted && !_lastLevel.IsWon && !_lastLevel.IsLost; }
  // For the tile, which shows once what has changed.
  LastLevel TakeLastLevel() { return std::exchange(_lastLevel, {}); }
  int ProgressBeforeLevelStart() const { return _lastLevel.ProgressBefore; }
  bool WasOnCheckpoint() const;

  // What the dialog has shown to the player.
  int LastSeenProgress() const;
  bool DidLoseSinceLastSeen() const;
  void UpdateLastSeenProgress(int progress);
  bool DidSeeInfoDialog() const;
  void ShowInfoDialog();
  // The dialog has opened by itself to show the end of the event, which is no news any more.
  void OnResultShown();
  Event<> OnInfoDialogOpened;
  // Whether the event is over with rewards to claim. Then claiming them is the only way out of the dialog.
  bool ShouldForceClaim() const { return RemainingTime() < 1 && GetRewardCountWaitingForClaim() > 0; }

  // Both return what the player has got: nothing if the checkpoint is claimed already, or not passed.
  std::vector<RewardData> ClaimCheckpoint(int index);
  std::vector<RewardData> ClaimAllRewards();

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnLevelStart() override;
  void OnLevelResume() override;
  void OnLevelWon(int starCount) override;
  void OnLevelLost() override;
  void OnLevelEnd() override;
  void OnFullSync() override;
  void OnTimeHack() override;

  // The event's commands call these with the server's answers.
  void OnInfoReceived(const card::protobuf::messages::GetJetpackRideInfoResponseMessage& info);
  void OnStateAnswered(const card::protobuf::messages::SetJetpackRideStateMessage& state, int status);

 private:
  using Meta = JetpackRideMetaDao::Row;
  JetpackRideEventState ComputeState() const;
  void OnCatalogueStored(bool) override { ChooseEvent(); }
  void OnCurrentEventShown() override;
  void ChooseEvent();
  Row FindClaimableEvent() const;
  void AskForInfo();
  void StoreAndSend(const Meta& meta) const;
  void RiskProgress(const Meta& meta);
  std::vector<RewardData> Claim(std::vector<int> checkpoints, bool isAll);

  JetpackRideEventState _state = JetpackRideEventState::NotAvailable;
  bool _staysFinished = false;  // until the result was shown, or a new level begins
  bool _isResultDue = false;    // when the home screen opens next
  bool _wasHome = false;        // since the game started
  LastLevel _lastLevel;
};
}  // namespace game
