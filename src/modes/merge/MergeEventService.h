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
  WaitingForJoin,  // the server has not said yet how far the player is
  WaitingForLevelRequirement,
  WaitingForDLC,
  WaitingForTutorial,  // the player's first merge event: the tile has to be explained
  WaitingForStart,     // the player has not seen the join dialog
  Playing,
  WaitingForClaim,  // the time is up, but the player has not finished yet
  Finished
};
// `Joined`: the player was new to the event. `News`: the server's record, for a player who has asked for it.
// `NeedSync`: the server could not take the state that it was sent, and answers with its own.
enum class MergeResponseStatus { Success, News, NeedSync, NotJoined, Joined, AlreadyJoined, Refused };

// The merge event. Won levels bring energy, and each energy throws an item onto a board, where two that are alike
// become the next one. Every new item of the main tree pays, and the last one ends the event.
//
// MergeBoard works out each move on the board, and this service stores it with all that it pays in one write. The
// returned Move is shown afterwards: whatever happens on the screen, nothing is lost, and nothing is paid twice.
class MergeEventService final
    : public CatalogueEventServiceBase<MergeEventService, MergeEventDao, MergeEventData, MergeEventMetaDao> {
 public:
  int GetEventType() const override { return EventType::Merge; }
  int UnlockLevel() const override;
  bool IsOpenAndAvailable() override;
  bool IsReadyToOpenFirstTime() override;
  bool CanBlockOthersInSamePlace() override;
  bool ShouldShowLockedDisplay() override { return false; }

  // Works out the state anew, and raises OnCurrentEventChanged if it has changed.
  MergeState GetState();
  bool IsPlaying() { return GetState() == MergeState::Playing; }
  // The time is up, and there is still something to do or to get on the board.
  bool IsLastChance();
  bool IsSurelyOver() const;  // TimeService::IsSurelyPast

  // 0 while the player does not take part.
  int EnergyCount() const { return Meta().EnergyCount; }
  int GetEnergyClaimCount(EnergyClaimSource source) const;
  // The highest level of the main tree that the player has been paid for.
  int CurrentStage() const;
  bool IsAllStepsCompleted() const;

  // ---- The board. Only with a current event that the player has joined.
  MergeBoard Board() const;
  // Another device may have played on: until the server has said how far the player is, the board takes no moves.
  bool IsInDoubt() const;
  const std::string& BoardText() const { return CurrentMeta()->BoardData; }

  struct Move {
    MergeBoard::Story Story = {};          // empty if nothing has happened
    std::vector<int> Steps = {};           // levels of the main tree that this move has reached and paid
    std::vector<int> NewItems = {};        // higher in their trees than any that the player has seen before
    std::vector<RewardData> Rewards = {};  // what was in the chest or energy
    bool IsEventOver = false;              // it made the last item: the board takes no more moves, see TakeFinale
  };
  Move Drop(glm::ivec2 from, glm::ivec2 onto, const MergeBoard::IsFree& isFree);
  // Throws an item onto the board for one energy. Nothing happens without energy or a free cell. `isForLesson` throws
  // what the lesson explains.
  Move Generate(const MergeBoard::IsFree& isFree, bool isForLesson = false);
  // Opens the chest or takes the energy in that cell.
  Move Claim(glm::ivec2 cell);
  // Throws what had no room before. Call this when a claimed item has left its cell.
  Move ThrowWaiting(const MergeBoard::IsFree& isFree);
  // What an item pays now; the lesson of the chests has rewards of its own.
  std::vector<RewardData> RewardsOf(int itemId) const;
  // The card packs of a step, a chest, the last item or the end wait in CardPacks under these claims.
  static std::string StageClaim(int step) { return fmt::format("MergeEventStage{}", step); }
  static constexpr const char *ItemClaim = "MergeEventRewardedItem", *GrandPrizeClaim = "MergeEventGrandPrize",
                              *ForceClaim = "MergeEventForceClaim", *ConversionClaim = "MergeEventConversion";

  // How the event has ended for the player. He owns all of these rewards already; they only have to be shown.
  struct Finale {
    std::vector<RewardData> GrandPrize = {};         // empty unless the player has made the last item
    MergeBoard::Story Taken = {};                    // the open chests and energy that were left on the board
    std::vector<std::vector<RewardData>> Paid = {};  // what each of the items in Taken has paid
    std::vector<RewardData> Rewards = {};            // the same, summed up by type, without energy
    int Energy = 0;                                  // left at the end, with that from the board
    RewardData ConvertedEnergy = {};                 // IsNothing if there was too little energy
  };
  // Ends the event because the player gives up or has nothing left to do. Does nothing before the time is up.
  void FinishEvent();
  // Returns the finale only once.
  std::optional<Finale> TakeFinale() { return std::exchange(_finale, std::nullopt); }

  // ---- What the player has seen
  int GetLastSeenItemIndex(int treeId) const;
  glm::ivec2 GetLastSeenItemPosition() const { return Meta().LastSelectedItemPosition; }
  void SetLastSeenItemPosition(glm::ivec2 cell);
  // A red badge on the tile: there is much energy that the player has not seen, or it is his last chance.
  bool ShouldShowIndicator();
  // So much energy has come in since the player last saw the board that it opens by itself.
  bool ShouldShowInfoDialogForce() const;
  void OnInfoDialogShown();
  void OnInfoDialogClosed();
  // While the board is open, no other event takes the place of this one.
  LockHold HoldEvent() { return _board.Hold(); }
  // Call this when the join dialog is on the screen. The first call lays out the board and gives the initial energy.
  void OnJoinDialogShown();

  // ---- Lessons. Each counts as shown when it begins.
  bool IsWaitingForTutorial() const { return Meta().IsWaitingForTutorial; }
  bool IsWaitingForGameplayTutorial() const { return Meta().IsWaitingForGameplayTutorial; }
  bool ShouldShowTutorial() override { return GetState() == MergeState::WaitingForTutorial; }
  void SetTutorialAsShown() override {}  // OnJoinDialogShown does that
  void SetMainTutorialAsShown();
  // The lesson of the chests begins with a TwinThrown. While it runs, chests hold special rewards.
  bool IsRewardTutorialActive() const { return _isRewardTutorialActive; }
  void EndRewardTutorial() { _isRewardTutorialActive = false; }

  Event<> OnEnergyChanged, OnUpdateDisplayViewNeeded;
  // The server had a newer record, which has replaced the board.
  Event<> OnEventSyncNeeded;

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnLevelResume() override { ChooseEvent(); }
  void OnLevelWon(int starCount) override;
  void OnLevelEnd() override;
  void OnFullSync() override { GetInfo(); }
  void OnTimeHack() override { GetInfo(); }

  // For the event's commands. `info` is null if the answer has none.
  void OnAnswer(MergeResponseStatus status, const card::protobuf::messages::MergeInfoMeta* info, int syncId);
  // -1 if nothing is known of the event.
  static int GetMostRecentSyncId(int64_t eventId);

 private:
  using Record = MergeEventMetaDao::Row;
  MergeEventMetaEntity Meta() const;
  MergeState FindState() const;
  void OnCatalogueStored(bool isCurrentEventChanged) override;
  void OnCurrentEventShown() override { TryJoin(); }
  bool IsOverForPlayer() override;
  void ChooseEvent();
  void SettleLostEvent();

  void TryJoin();
  void GetInfo();
  void SendState();
  void Store(const Record& record);
  static bool IsAhead(const card::protobuf::messages::MergeInfoMeta& info, const MergeEventMetaEntity& record);
  static void TakeOver(const Record& record, const card::protobuf::messages::MergeInfoMeta& info);
  // Marks all open items of the board as seen. Returns those that were new.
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
  int _energyUsedSince = 0;  // the energy used since then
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
