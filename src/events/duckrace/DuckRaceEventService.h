#pragma once
#include "database/dao/events/DuckRaceMetaDao.h"
#include "database/dao/events/EventDaos.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "events/duckrace/DiviVoriEventData.h"
#include "events/duckrace/DuckRaceOpponents.h"
#include "player/ClaimService.h"

namespace card::protobuf::messages {
class DuckRaceInfoMeta;
}

namespace game {
struct RaceInfo;

enum class DuckRaceServiceState {
  NotAvailable,
  NotShown,        // the player has never seen it
  WaitingForMeta,  // for the server's answer
  WaitingForLevelRequirement,
  WaitingForJoin,  // for the player to begin a race
  Playing,
  WaitingForClaim,  // somebody has won
  Finished
};

// The duck race, which players know as the mine dash. Each won level brings the player's duck one step down its tunnel,
// and whoever first digs as deep as the stage asks for gets its rewards. Tables and messages also call it DiviVori.
class DuckRaceEventService final
    : public CatalogueEventServiceBase<DuckRaceEventService, DuckRaceEventDao, DiviVoriEventData, DuckRaceMetaDao> {
 public:
  static constexpr int64_t MinRemainingTimeToJoin = 3600;  // seconds

  int GetEventType() const override { return EventType::DuckRace; }
  int UnlockLevel() const override;
  // Follows from the rows, the player's level and the clock.
  DuckRaceServiceState GetState();

  bool IsOpenAndAvailable() override;
  bool IsReadyToOpenFirstTime() override { return GetState() == DuckRaceServiceState::NotShown; }
  bool CanBlockOthersInSamePlace() override { return GetState() == DuckRaceServiceState::WaitingForMeta; }
  bool ShouldShowTutorial() override;
  bool IsEventShownAndLaterThan(int64_t time) override;

  int MaxStep() const;  // levels to win in the present race
  const std::vector<RewardData>& CurrentStageRewards() const;
  bool IsTimeToJoin() const { return RemainingTime() >= MinRemainingTimeToJoin; }
  bool DidPlayerWin() const;
  int CurrentRank() const;  // 0 without opponents
  const DuckRaceOpponents& Opponents() const { return _opponents; }
  // The first race comes with free lives.
  bool IsPlayerEligibleForUnlimitedLifeGift() const;

  // `onResult` hears whether the race has begun.
  void TryJoinEvent(const Callback<bool>& onResult);
  // Ends a race that somebody has won. `onResult` hears whether the server has agreed. If it has, the player has got
  // his rewards.
  void SendClaim(const Callback<bool>& onResult);
  // What the player has got since the last call, to be shown once.
  std::vector<RewardData> TakePrize() { return std::exchange(_prize, {}); }
  std::vector<RewardData> TakeStartGift() { return std::exchange(_startGift, {}); }
  bool HasPrize() const { return !_prize.empty(); }

  void OnJoinDialogShown();
  void OnMainDialogShown() const;
  // True while a won level has yet to be seen flying to the tile.
  bool WillProgressFlowTaskRun = false;

  void OnInfoMetaReceived(const card::protobuf::messages::DuckRaceInfoMeta& info);
  // Adds the player's progress if the server has not heard of it yet.
  void TryAddSetStateCommand(CommandList& commands);

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnLevelWon(int starCount) override;
  void OnLevelEnd() override;
  void OnFullSync() override;
  void OnTimeHack() override { AskAnew(); }

  // For analytics.
  RaceInfo Info() const;

 private:
  void OnCatalogueStored(bool) override { ChooseEvent(); }
  DuckRaceServiceState FindState() const;
  static bool IsUnderWay(const DuckRaceMetaDao::Row& meta);
  void ChooseEvent();
  void UpdateOpponents();
  void AskForInfo() const;
  void AskAnew();
  bool CanJoin();
  void RegisterJoinDialog(bool isAfterClaim, float delay = 0);
  std::shared_ptr<Command> MakeSetStateCommand();
  void Store(const std::shared_ptr<DuckRaceMetaEntity>& meta, const std::function<void()>& alongWith = {});
  void TryGrantStartGift();
  void OnClaimed(const DuckRaceMetaEntity& claimed, bool isWon);

  DuckRaceOpponents _opponents;
  DuckRaceServiceState _state{};  // at the last GetState
  std::vector<RewardData> _prize, _startGift;
};
}  // namespace game
