#pragma once
#include "database/dao/events/EventDaos.h"
#include "database/dao/events/RiriDudaMetaDao.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "events/ririduda/RiriDudaData.h"
#include "events/ririduda/RiriDudaOpponents.h"
#include "player/ClaimService.h"

namespace card::protobuf::messages {
class RiriDudaInfoMeta;
class RiriDudaOpponentsMeta;
}  // namespace card::protobuf::messages

namespace game {
enum class RaceStatus;
struct RaceInfo;

enum class RiriDudaEventState {
  NotAvailable,
  NotShown,        // the player has never seen it
  WaitingForJoin,  // for the server's answer
  WaitingForLevelRequirement,
  WaitingForTutorial,
  WaitingForStart,  // of the next stage, or of another try
  PlayingStage,
  StageWon,   // its chest can be claimed
  StageLost,  // the server is told as soon as the player has seen it
  Finished    // there is no time left for another stage
};

// What an answer of the server is about.
struct RiriDudaReply {
  enum Question { Info, Join, StageJoin, Result } To = Info;
  enum Change { Usual, SyncAll, FullEventSync } Is = Usual;  // SyncAll: the server knows better than the device
  int SyncId = 0;
};

// The star race. In each stage a few opponents race against the player for the stars of won levels. Whoever leads when
// the time is up gets its chest, and the next stage opens. Tables and messages call it RiriDuda.
class RiriDudaEventService final
    : public CatalogueEventServiceBase<RiriDudaEventService, RiriDudaEventDao, RiriDudaData, RiriDudaMetaDao> {
 public:
  int GetEventType() const override { return EventType::RiriDuda; }
  int UnlockLevel() const override;
  // Follows from the rows, the player's level and the clock.
  RiriDudaEventState GetState();

  bool IsOpenAndAvailable() override;
  bool IsReadyToOpenFirstTime() override { return GetState() == RiriDudaEventState::NotShown; }
  bool CanBlockOthersInSamePlace() override { return GetState() == RiriDudaEventState::WaitingForJoin; }
  bool ShouldShowTutorial() override { return GetState() == RiriDudaEventState::WaitingForTutorial; }
  void SetTutorialAsShown() override;

  int CurrentStage() const;        // from 0
  int CurrentVisualStage() const;  // 0 to 2: bronze, silver, gold
  bool DidUserJoinStage();         // the stage goes on, or its result waits
  int64_t StageRemainingTime() const;
  bool HasTimeForStage() const;  // before the event ends
  int CurrentRank() const;       // 0 without a race, or without opponents
  // The leader first. At most four opponents are shown, those with the most stars.
  std::vector<RaceMember> Standings() const;

  // The rank that the tile shows. It changes only when the player can see why.
  int LastSeenRank() const { return _lastSeenRank; }
  void TryUpdateEventDisplayRank();

  bool CanJoinStage();
  void SendJoinStage();
  // The player was told that joining has failed. If the server agrees later after all, the race is shown to him.
  void OnJoinGivenUp() { _isJoinGivenUp = true; }
  // Tells the server how the stage has ended. The player gets the chest once the server has agreed. Without a network a
  // won stage cannot be finished: the request would not leave the phone, and another device may claim the chest.
  void TryFinishStage(bool isWon);
  Event<> OnClaimSuccess;
  // What came out of the last chest, and the gift for the first race, to be shown once.
  struct Chest {
    int VisualStage = 0;
    std::vector<RewardData> Rewards;
  };
  Chest TakeClaimedChest() { return std::exchange(_chest, {}); }
  RewardData TakeFirstEnterGift() { return std::exchange(_gift, {}); }
  bool IsEligibleForFirstEnterReward() const;

  void OnJoinDialogShown();
  void OnInfoDialogShown();
  void OnResultDialogShown();
  // The dialogs that open by themselves: the result, and the invitation to race.
  bool ShouldForceResult();
  static void RegisterJoinDialog();

  void OnMetaReceived(const card::protobuf::messages::RiriDudaInfoMeta& info, const RiriDudaReply& reply);
  void OnNotJoined(int64_t eventId);
  // The server may have granted the chest of the player's win number `win`, even if its answer got lost.
  static void OnClaimEnded(int64_t eventId, int win);

  void Initialize() override;
  void OnMainSceneInitialize() override { ChooseEvent(); }
  void OnLevelStart() override { TryUpdateEventDisplayRank(); }
  void OnLevelWon(int starCount) override;
  void OnLevelEnd() override;
  void OnFullSync() override { AskForInfo(); }
  void OnTimeHack() override { AskForInfo(); }

  // For analytics.
  RaceInfo Info();
  bool HasWonSinceLastLevel() { return _hasClaimedSinceLastLevel || GetState() == RiriDudaEventState::StageWon; }

 private:
  void OnCatalogueStored(bool isCurrentEventChanged) override;
  void ChooseEvent();
  bool IsOverForPlayer() override;
  void AskForInfo() const;
  void Store(const card::protobuf::messages::RiriDudaInfoMeta& info, const RiriDudaReply& reply);
  void OnChestClaimed(const RaceInfo& race, const std::vector<RewardData>& rewards);
  void Change(const std::function<void(RiriDudaMetaEntity&)>& change) const;
  static void Send(const RiriDudaMetaEntity& meta, RaceStatus status);

  RiriDudaOpponents _opponents;
  int _lastSeenRank = 0;
  bool _hasClaimedSinceLastLevel = false, _isResultDialogShown = false, _isJoinGivenUp = false;
  Chest _chest;
  RewardData _gift;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
