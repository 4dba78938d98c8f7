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
  NotShown,        // the player has never seen it
  WaitingForJoin,  // the server does not know yet that he has seen it
  WaitingForDLC,   // its pictures are being downloaded
  WaitingForLevelRequirement,
  WaitingForStart,     // the next won level brings the player into a group
  WaitingForTutorial,  // he is in a group, and has yet to see the lesson
  Playing,
  WaitingForClaim,   // the time is over
  WaitingForFinish,  // he has never joined a group, and it is too late now
  Finished
};
// What the server answers to a request.
enum class ItemHuntStatus {
  Success,
  Joined,             // the player takes part from now on
  NeedSync,           // the server's record replaces ours
  NeedEventFullSync,  // the same, but the record may be that of another event
  NotJoined,          // he does not take part in the event
  Refused
};

// The item hunt: everything that leaves the board in a won level counts. When the time is over, those of the player's
// group who have found most win the best prizes. What is found fills a bar, and a full bar lets everything count
// several times for a while. The game counts, and tells the server its sums.
class ItemHuntEventService final
    : public CatalogueEventServiceBase<ItemHuntEventService, ItemHuntEventDao, ItemHuntEventData, ItemHuntMetaDao> {
 public:
  using Participants = std::vector<card::protobuf::messages::ItemHuntParticipantMeta>;
  using BoostMode = ItemHuntBoostModes::Mode;

  int GetEventType() const override { return EventType::ItemHunt; }
  int UnlockLevel() const override;
  ItemHuntState State() const;
  bool IsPlaying() const { return State() == ItemHuntState::Playing; }
  // Whether the state has changed since the last Refresh, as when the time has run out.
  bool IsStateOld() const { return State() != _state; }
  void Refresh();

  // What the player has reached; 0 if he does not take part.
  int TotalProgress() const;
  int CurrentRank() const;  // as he has last seen it
  std::vector<RewardData> RankRewards(int rank) const;
  // What was found in this level, and how much that counts once the level is won.
  int GainedProgress() const;
  int MultipliedGainedProgress() const { return GainedProgress() * CurrentMultiplier(); }

  // The modes that the bar starts; null if the event has none.
  const ItemHuntBoostModes* BoostModes() const;
  bool IsBoostModeActive() const;
  int64_t BoostModeRemainingTime() const;
  // The bar as it is now, or as the player has last seen it.
  ItemHuntBoostModes::Place BoostPlace(bool isLastSeen = false) const;
  std::optional<BoostMode> CurrentBoostMode() const;
  // A level keeps the multiplier that it began with, even if the mode's time runs out meanwhile.
  bool WasBoostedOnLevelStart() const;
  int CurrentMultiplier() const;
  // Whether the last won level has started a mode that the tile has yet to show. True only once.
  bool TakeBoostActivation() { return std::exchange(_wasBoostActivated, false); }

  // Gives the players of the group in the order of their ranks. The list is never empty.
  void GetParticipants(Callback<const Participants&> onReceived, Callback<> onFail);
  // `onSuccess` hears which rank was paid, 0 for none, and what it has brought.
  void ClaimRank(Callback<int, const std::vector<RewardData>&> onSuccess, Callback<> onFail);
  // Ends the event for a player who has joined no group in time. False if that is not so.
  bool TryFinishUnjoined(bool showMessage);

  // The event's dialogs call these when they are shown.
  void OnInfoDialogShown(const std::string& reason);
  void OnResultDialogShown();
  bool ShouldShowGameplayTutorial() const;
  void SetGameplayTutorialAsShown() { MarkAsShown(&ItemHuntMetaEntity::IsWaitingForGameplayTutorial); }

  // What the tile says beside the time.
  IndicatorData GetIndicatorData() const;
  bool ShouldShowCallToClaim() const;

  // The event's commands call these with the server's answers.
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
  // Stores the record, and sends it to the server.
  void Store(const Meta& meta);
  void MarkAsShown(bool ItemHuntMetaEntity::* lesson);
  ItemHuntInfo Summary() const;

  void TryJoin();
  // Starts to count from 0 what is found in the level.
  void BeginCounting(bool isBoosted);
  void AddProgress(int items);
  ItemHuntBoostModes::Place PlaceOf(const ItemHuntMetaEntity& meta, int points, std::optional<int64_t> running) const;
  void OnBoostModeStarted();

  void ForgetParticipants();
  void AskAnew();
  std::shared_ptr<Command> InfoCommand(bool withParticipants, Callback<> onSuccess, Callback<> onFail);
  // Takes over what the server has answered. Returns whether it has done what it was asked for.
  template <class Answer>
  bool Take(ItemHuntStatus status, const Answer& answer);
  bool Take(ItemHuntStatus status, const Info* info, int syncId);
  void Follow(const Meta& meta, const Info& info, int syncId);
  void TakeOver(const Info& info, int syncId);

  bool IsListStale() const;
  // 0 if the rank is not known.
  int FindRank();
  static ServerClaim RankClaim(int eventId) { return {"item_hunt_rank", eventId, 0}; }
  std::vector<RewardData> PayRank(const Meta& meta);
  void OnClaimed(const card::protobuf::messages::ClaimItemHuntResponseMessage& answer, int eventId,
                 const Callback<int, const std::vector<RewardData>&>& onSuccess, const Callback<>& onFail);

  ItemHuntState _state{};  // at the last Refresh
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
