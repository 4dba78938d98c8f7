#pragma once
#include "database/dao/events/EventDaos.h"
#include "database/dao/events/MissionCenterMetaDao.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "events/missioncenter/MissionCenterEventData.h"
#include "foundation/containers/LockCounter.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "system/FocusService.h"

namespace card::protobuf::messages {
class MissionCenterInfoMeta;
}

namespace game {
struct IndicatorData;
struct MissionCenterInfo;

enum class MissionCenterEventState {
  NotAvailable,
  NotShown,                       // the player has never seen it
  WaitingForJoin,                 // the server does not know yet that he has
  Blocked,                        // he does not take part in this event
  WaitingForMissionDependencies,  // some mission needs a live event that is not there yet
  Playing,
  WaitingForClaim,  // it is over, or all missions are completed
  ShowingFinished,  // nothing is left to claim, and no level has begun since
  Finished
};

// The mission center. The player works through five stages with the same missions, and each completed stage fills a
// chest. Missions count won levels, coins, and what he reaches in other live events.
class MissionCenterEventService final
    : public CatalogueEventServiceBase<MissionCenterEventService, MissionCenterEventDao, MissionCenterEventData,
                                       MissionCenterMetaDao> {
 public:
  int GetEventType() const override { return EventType::MissionCenter; }
  int UnlockLevel() const override;
  bool ShouldShowLockedDisplay() override { return false; }
  // Depends on the clock. A new state is told through OnCurrentEventChanged.
  MissionCenterEventState GetState();
  bool IsPlaying() { return GetState() == MissionCenterEventState::Playing; }
  // Whether the player can look at the missions.
  bool CanShowInfoDialog();

  bool IsOpenAndAvailable() override;
  bool IsReadyToOpenFirstTime() override { return GetState() == MissionCenterEventState::NotShown; }
  bool CanBlockOthersInSamePlace() override;
  bool ShouldShowTutorial() override;
  void SetTutorialAsShown() override;

  // Without missions while the player takes no part.
  MissionCenterStages Stages() const;
  // What the chest holds with the features that the player has now.
  std::vector<RewardData> ChestRewards(int chest) const;
  MissionCenterInfo Info() const;

  // Whether the explanation inside the dialog is due.
  bool ShouldShowDialogTutorial();
  void SetDialogTutorialAsShown();
  bool CanShowProgressBanner() const;

  // The mark on the event's tile.
  IndicatorData GetIndicatorData();
  bool IsClaimDue();
  // Whether the player has never opened the dialog.
  bool IsJoinNews();
  // Whether the event is over with something left to claim. Then the dialog claims all of it by itself.
  bool ShouldForceClaim();
  // Whether at least two more chests, or the last one, have come within reach since the player last looked.
  bool AreThereNewChests();
  void OpenInfoDialog(bool isForceClaim = false);
  // A record of the server has replaced what an open dialog shows.
  Event<> OnSynced;

  // A mission as it was before, its place in the dialog, and its new progress.
  Event<MissionEntry, int, int> OnMissionProgress;
  // Called with everything that missions count. `time`: when that began, in the server's seconds.
  void AddProgress(MissionType type, int progress, int64_t time);

  // False if the mission is claimed already, or not completed.
  bool ClaimMission(MissionType type, int stage, bool isForceClaim = false);
  // Both return what the player has got: nothing if the chest is claimed already, or out of reach.
  std::vector<RewardData> ClaimChest(int chest, bool isForceClaim = false);
  std::vector<RewardData> ClaimAll();  // missions and chests

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnGameStateLoaded() override { ChooseEvent(); }
  void OnLevelStart() override;
  void OnLevelEnd() override;
  void OnFullSync() override { ChooseEventAnew(); }
  void OnTimeHack() override { ChooseEventAnew(); }

  // The event's commands call these. `info` is null if the server sent no record.
  using InfoMeta = card::protobuf::messages::MissionCenterInfoMeta;
  int GetMostRecentSyncId(int eventId) const;
  void OnJoined(const InfoMeta* info, int syncId);
  void OnInfoReceived(const InfoMeta* info, int syncId);
  // `isAnyEvent`: the record may be that of another event than the current one.
  void OnSyncNeeded(const InfoMeta* info, int syncId, bool isAnyEvent);
  void OnStateStored(int eventId, int syncId);

 private:
  using Meta = MissionCenterMetaDao::Row;
  using Mission = MissionCenterMissionMetaDao::Row;
  const MissionCenterSegment* CurrentSegment() const;
  MissionCenterEventState ComputeState() const;
  void TakeOverEarlierProgress();
  void SetProgress(MissionType type, int progress);

  void OnCatalogueStored(bool isCurrentEventChanged) override;
  void OnCurrentEventShown() override;
  void ChooseEvent();
  bool IsOverForPlayer() override;
  void ChooseEventAnew();
  void SetCurrentEvent(const Row& event) override;

  void Join();
  void AskForInfo();
  bool IsCurrent(const InfoMeta* info) const;
  static void Store(const InfoMeta& info, int syncId);
  static void StoreMissions(const InfoMeta& info, bool isSync);
  void LoadMissions();
  void TryCheckDependencies();
  void StoreAndSend(const Meta& meta) const;
  void SendState() const;
  void TryFinish();

  MissionCenterEventState _state = MissionCenterEventState::NotAvailable;
  std::vector<Mission> _missions;  // of the current event, in the order of the dialog
  int _lastEventId = 0;            // the event that the next three are about
  bool _staysFinished = false;     // until a level begins
  bool _isEndSeen = false;         // the dialog was opened after the end of the event
  bool _hasNewChests = false;      // since the player last looked
  bool _wasAsleep = false;
  LockCounter _isClaimingAll{"mission center claims"};  // the server hears of it when all is claimed
  Subscription _secondPassed, _displayInitialized;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
