#pragma once
#include <optional>

#include "database/dao/events/EventDaos.h"
#include "database/dao/events/ItemHuntMetaDao.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "events/itemhunt/ItemHuntEventData.h"
#include "player/ServerClaim.h"

namespace card::protobuf::messages {
class ClaimItemHuntResponseMessage;
class ItemHuntInfoMeta;
class ItemHuntParticipantMeta;
class JoinItemHuntChallengeResponseMessage;
class JoinItemHuntResponseMessage;
class SetItemHuntStateResponseMessage;
}  // namespace card::protobuf::messages

namespace game {
struct IndicatorData;

enum class ItemHuntState {
  NotAvailable,
  NotShown,        // nobody has seen it
  WaitingForJoin,  // the server does not know yet that he has seen it
  WaitingForDLC,   // its pictures are on their way
  WaitingForLevelRequirement,
  WaitingForStart,     // the next won level brings the player into a group
  WaitingForTutorial,  // he is in, and does not know yet what for
  Playing,
  WaitingForClaim,   // the time is over
  WaitingForFinish,  // he has never joined a group, and it is too late now
  Finished
};
// What the server makes of a request.
enum class ItemHuntStatus {
  Success,
  Joined,             // the player takes part from now on
  NeedSync,           // it knows better, and its record counts
  NeedEventFullSync,  // the same, also for another event
  NotJoined,          // he has no part in the event
  Refused
};

// The item hunt: whatever leaves the board in a won level counts, and who has most of his group gets most when the time
// is over. What is found fills a bar, and a full bar lets everything count several times for a while. The game counts,
// and tells the server its sums.
class ItemHuntEventService final
    : public CatalogueEventServiceBase<ItemHuntEventService, ItemHuntEventDao, ItemHuntEventData, ItemHuntMetaDao> {
 public:
  using Participants = std::vector<card::protobuf::messages::ItemHuntParticipantMeta>;
  using BoostMode = ItemHuntBoostModes::Mode;

  int GetEventType() const override { return EventType::ItemHunt; }
  int UnlockLevel() const override;
  ItemHuntState State() const;
  bool IsPlaying() const { return State() == ItemHuntState::Playing; }
  // The time has run out since it was last told.
  bool IsStateOld() const { return State() != _state; }
  void Refresh();

  // What the player has reached; 0 where he has no part in it.
  int TotalProgress() const;
  int CurrentRank() const;  // as he has last seen it
  std::vector<RewardData> RankRewards(int rank) const;
  // Found in this level, and what that will count when it is won.
  int GainedProgress() const;
  int MultipliedGainedProgress() const { return GainedProgress() * CurrentMultiplier(); }

  // The bar with its modes. Null where the event has none.
  const ItemHuntBoostModes* BoostModes() const;
  bool IsBoostModeActive() const;
  int64_t BoostModeRemainingTime() const;
  // The bar as it is now, or as the player has last seen it.
  ItemHuntBoostModes::Place BoostPlace(bool isLastSeen = false) const;
  std::optional<BoostMode> CurrentBoostMode() const;
  // The level keeps what it began with, also when the time of the mode runs out meanwhile.
  bool WasBoostedOnLevelStart() const;
  int CurrentMultiplier() const;
  // The last won level has started a mode, and the tile has yet to show it.
  bool TakeBoostActivation() { return std::exchange(_wasBoostActivated, false); }

  // In the order of their ranks. Never an empty list.
  void GetParticipants(Callback<const Participants&> onReceived, Callback<> onFail);
  // `onSuccess` hears which rank was paid, 0 for none, and what it has brought.
  void ClaimRank(Callback<int, const std::vector<RewardData>&> onSuccess, Callback<> onFail);
  // Ends the event for who has missed it. False where that is not so.
  bool TryFinishUnjoined(bool showMessage);

  // Its dialogs say when they are shown.
  void OnInfoDialogShown(const std::string& reason);
  void OnResultDialogShown();
  bool ShouldShowGameplayTutorial() const;
  void SetGameplayTutorialAsShown() { MarkAsShown(&ItemHuntMetaEntity::IsWaitingForGameplayTutorial); }

  // What the tile says beside the time.
  IndicatorData GetIndicatorData() const;
  bool ShouldShowCallToClaim() const;

  // For its commands.
  void OnJoined(const card::protobuf::messages::JoinItemHuntResponseMessage& answer);
  void OnChallengeJoined(const card::protobuf::messages::JoinItemHuntChallengeResponseMessage& answer);
  void OnStateStored(const card::protobuf::messages::SetItemHuntStateResponseMessage& answer);

  bool IsEligible() override { return State() != ItemHuntState::NotAvailable; }
  bool IsOpenAndAvailable() override;
  bool IsReadyToOpenFirstTime() override;
  bool CanBlockOthersInSamePlace() override;
  bool ShouldShowLockedDisplay() override;
  bool ShouldShowTutorial() override;
  void SetTutorialAsShown() override { MarkAsShown(&ItemHuntMetaEntity::IsWaitingForFingerTutorial); }
  void AddFocusInCommands(CommandList& commands) override;

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnGameStateLoaded() override { ChooseEvent(); }
  void OnLevelStart() override;
  void OnLevelResume() override;
  void OnLevelWon(int starCount) override;
  void OnLevelEnd() override;
  void OnFullSync() override { AskAnew(); }
  void OnTimeHack() override { AskAnew(); }

 private:
  using Meta = ItemHuntMetaDao::Row;
  using Info = card::protobuf::messages::ItemHuntInfoMeta;

  void OnCatalogueStored(bool isCurrentEventChanged) override;
  void OnCurrentEventShown() override { TryJoin(); }
  void ChooseEvent();
  bool IsOverForPlayer() override;
  // Keeps it, and tells the server.
  void Store(const Meta& meta);
  void MarkAsShown(bool ItemHuntMetaEntity::* lesson);
  ItemHuntInfo Summary() const;

  void TryJoin();
  // What is found in the level, from 0 on.
  void BeginCounting(bool isBoosted);
  void AddProgress(int items);
  ItemHuntBoostModes::Place PlaceOf(const ItemHuntMetaEntity& meta, int points, std::optional<int64_t> running) const;
  void OnBoostModeStarted();

  void ForgetParticipants();
  void AskAnew();
  std::shared_ptr<Command> InfoCommand(bool withParticipants, Callback<> onSuccess, Callback<> onFail);
  // Whether the server has done what it was asked for.
  template <class Answer>
  bool Take(ItemHuntStatus status, const Answer& answer);
  bool Take(ItemHuntStatus status, const Info* info, int syncId);
  void Follow(const Meta& meta, const Info& info, int syncId);
  void TakeOver(const Info& info, int syncId);

  bool IsListStale() const;
  // 0 where it is not known.
  int FindRank();
  static ServerClaim RankClaim(int eventId) { return {"item_hunt_rank", eventId, 0}; }
  std::vector<RewardData> PayRank(const Meta& meta);
  void OnClaimed(const card::protobuf::messages::ClaimItemHuntResponseMessage& answer, int eventId,
                 const Callback<int, const std::vector<RewardData>&>& onSuccess, const Callback<>& onFail);

  ItemHuntState _state{};  // as it was last told
  bool _wasBoostActivated = false;
  std::shared_ptr<Participants> _participants;
  int64_t _participantsTime = 0;
  bool _areParticipantsFinal = false;  // asked for when the time was over
  Subscription _contentReady;
};
}  // namespace game

template <>
struct engine::EnumNames<game::ItemHuntState> {
  static constexpr std::string_view Names[] = {
      "NotAvailable",    "NotShown",           "WaitingForJoin", "WaitingForDLC",   "WaitingForLevelRequirement",
      "WaitingForStart", "WaitingForTutorial", "Playing",        "WaitingForClaim", "WaitingForFinish",
      "Finished"};
};
