#pragma once
#include <optional>

#include "database/dao/events/EventDaos.h"
#include "database/dao/events/MergeEventMetaDao.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "foundation/containers/LockCounter.h"
#include "modes/merge/MergeEventData.h"
#include "modes/merge/board/MergeBoard.h"
#include "player/ClaimService.h"

namespace card::protobuf::messages {
class MergeInfoMeta;
}

namespace game {
enum class MergeState {
  NotAvailable,
  WaitingForJoin,  // for the server to say how far the player is
  WaitingForLevelRequirement,
  WaitingForDLC,
  WaitingForTutorial,  // the player's first merge event: the tile has to be explained
  WaitingForStart,     // he has not seen what it is about
  Playing,
  WaitingForClaim,  // the time is up, and he has not given it up yet
  Finished
};
// `Joined` is the answer to who was new. The server has `News` for whoever asks, and says `NeedSync` to who has told it
// something that it cannot take.
enum class MergeResponseStatus { Success, News, NeedSync, NotJoined, Joined, AlreadyJoined, Refused };

// The merge event. Won levels bring energy, and each energy throws an item onto a board, where two that are alike become
// the next one. Every new item of the main tree pays, and the last one ends the event.
//
// A move on the board is worked out by MergeBoard, and is stored with all that it pays in one write. What comes back is
// shown afterwards: whatever happens on the screen, nothing is lost, and nothing is paid twice.
class MergeEventService final
    : public CatalogueEventServiceBase<MergeEventService, MergeEventDao, MergeEventData, MergeEventMetaDao> {
 public:
  int GetEventType() const override { return EventType::Merge; }
  int UnlockLevel() const override;
  bool IsOpenAndAvailable() override;
  bool IsReadyToOpenFirstTime() override;
  bool CanBlockOthersInSamePlace() override;
  bool ShouldShowLockedDisplay() override { return false; }

  // Looks how far the event is, and tells of a change.
  MergeState GetState();
  bool IsPlaying() { return GetState() == MergeState::Playing; }
  // The time is up, and there is still something to do or to get on the board.
  bool IsLastChance();
  bool IsSurelyOver() const;  // TimeService::IsSurelyPast

  // 0 while the player does not take part.
  int EnergyCount() const { return Meta().EnergyCount; }
  int GetEnergyClaimCount(EnergyClaimSource source) const;
  // The highest item of the main tree that he has made, and was paid for.
  int CurrentStage() const;
  bool IsAllStepsCompleted() const;

  // ---- The board. Only with a current event that the player has joined.
  MergeBoard Board() const;
  // Another device may have played on: until the server has said how far the player is, the board takes no moves.
  bool IsInDoubt() const;
  const std::string& BoardText() const { return CurrentMeta()->BoardData; }

  struct Move {
    MergeBoard::Story Story = {};          // empty where nothing has happened
    std::vector<int> Steps = {};           // of the main tree, which have just been paid for the first time
    std::vector<int> NewItems = {};        // the highest of their trees that the player has ever seen
    std::vector<RewardData> Rewards = {};  // what was in the chest or energy
    bool IsEventOver = false;              // it made the last item: the board takes no more moves, see TakeFinale
  };
  Move Drop(glm::ivec2 from, glm::ivec2 onto, const MergeBoard::IsFree& isFree);
  // For one energy. Nothing happens without energy or a free cell. `isForLesson` throws what the lesson explains.
  Move Generate(const MergeBoard::IsFree& isFree, bool isForLesson = false);
  // An open chest or energy.
  Move Claim(glm::ivec2 cell);
  // When what was claimed has left its cell.
  Move ThrowWaiting(const MergeBoard::IsFree& isFree);
  // What an item pays now; the lesson of the chests has rewards of its own.
  std::vector<RewardData> RewardsOf(int itemId) const;
  // The card packs of a step, a chest, the last item or the end wait in CardPacks under these claims.
  static std::string StageClaim(int step) { return fmt::format("MergeEventStage{}", step); }
  static constexpr const char *ItemClaim = "MergeEventRewardedItem", *GrandPrizeClaim = "MergeEventGrandPrize",
                              *ForceClaim = "MergeEventForceClaim", *ConversionClaim = "MergeEventConversion";

  // How the event has ended for the player. All of it is his already, and is still to be shown.
  struct Finale {
    std::vector<RewardData> GrandPrize = {};  // empty where he has given up before
    MergeBoard::Story Taken = {};             // what lay open on the board
    std::vector<RewardData> Rewards = {};     // that were in it, one for each type, without energy
    int Energy = 0;                           // that was left, with that of the board
    RewardData ConvertedEnergy = {};          // IsNothing where it was too little
  };
  // The player gives up, or nothing is left to do. Does nothing before the time is up.
  void FinishEvent();
  // Hands it out once.
  std::optional<Finale> TakeFinale() { return std::exchange(_finale, std::nullopt); }

  // ---- What the player has seen
  int GetLastSeenItemIndex(int treeId) const;
  glm::ivec2 GetLastSeenItemPosition() const { return Meta().LastSelectedItemPosition; }
  void SetLastSeenItemPosition(glm::ivec2 cell);
  // A red badge on the tile: there is much energy that he has not seen, or it is his last chance.
  bool ShouldShowIndicator();
  // So much energy came in since he last saw the board that it opens by itself.
  bool ShouldShowInfoDialogForce() const;
  void OnInfoDialogShown();
  void OnInfoDialogClosed();
  // While the board is open, no other event takes the place of this one.
  LockHold HoldEvent() { return _board.Hold(); }
  // The join dialog is on the screen: the board is laid out, and the first energy given, once.
  void OnJoinDialogShown();

  // ---- Lessons. Each counts as shown when it begins.
  bool IsWaitingForTutorial() const { return Meta().IsWaitingForTutorial; }
  bool IsWaitingForGameplayTutorial() const { return Meta().IsWaitingForGameplayTutorial; }
  bool ShouldShowTutorial() override { return GetState() == MergeState::WaitingForTutorial; }
  void SetTutorialAsShown() override {}  // OnJoinDialogShown says so, which comes with it
  void SetMainTutorialAsShown();
  // That of the chests begins with a TwinThrown. Until one chest is opened, it holds something of its own.
  bool IsRewardTutorialActive() const { return _isRewardTutorialActive; }
  void EndRewardTutorial() { _isRewardTutorialActive = false; }

  Event<> OnEnergyChanged, OnUpdateDisplayViewNeeded;
  // The server knew better: the board is another one.
  Event<> OnEventSyncNeeded;

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnLevelResume() override { ChooseEvent(); }
  void OnLevelWon(int starCount) override;
  void OnLevelEnd() override;
  void OnFullSync() override { GetInfo(); }
  void OnTimeHack() override { GetInfo(); }

  // For the event's commands. `info` is null where the answer has none.
  void OnAnswer(MergeResponseStatus status, const card::protobuf::messages::MergeInfoMeta* info, int syncId);
  // -1 where nothing is known of the event.
  static int GetMostRecentSyncId(int64_t eventId);

 private:
  using Record = MergeEventMetaDao::Row;
  MergeEventMetaEntity Meta() const;
  MergeState FindState() const;
  void OnCatalogueStored(bool isCurrentEventChanged) override;
  void OnCurrentEventShown() override { TryJoin(); }
  bool IsOverForPlayer() override;
  void ChooseEvent();
  // An event whose content is gone can only be settled.
  void SettleLostEvent();

  void TryJoin();
  void GetInfo();
  void SendState();
  void Store(const Record& record);
  static bool IsAhead(const card::protobuf::messages::MergeInfoMeta& info, const MergeEventMetaEntity& record);
  static void TakeOver(const Record& record, const card::protobuf::messages::MergeInfoMeta& info);
  // The items there are new to him no longer. Returns those that were.
  static std::vector<int> NoteSeen(MergeEventMetaEntity& record, const MergeBoard& board);

  bool CanPlay() const;
  Move Play(const std::function<MergeBoard::Story(MergeBoard&)>& move, const std::function<void(Move&)>& pay = {});
  void PaySteps(Move& move, int stage);
  void End();
  void ClaimEnergy(int amount, EnergyClaimSource source, const ClaimReason& reason);
  static void AddEnergyClaim(MergeEventMetaEntity& record, EnergyClaimSource source, int amount);

  MergeState _state{};
  std::optional<Finale> _finale;
  bool _isRewardTutorialActive = false;
  double _stateSentAt = 0;   // in seconds since the game was started
  int _energyUsedSince = 0;  // that the server has not heard of
  LockCounter _board{"merge board"};
  Subscription _contentReady;
};
}  // namespace game

template <>
struct engine::EnumNames<game::MergeState> {
  static constexpr std::string_view Names[] = {"NotAvailable",  "WaitingForJoin",     "WaitingForLevelRequirement",
                                               "WaitingForDLC", "WaitingForTutorial", "WaitingForStart",
                                               "Playing",       "WaitingForClaim",    "Finished"};
};
