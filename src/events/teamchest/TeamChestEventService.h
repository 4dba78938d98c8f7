#pragma once
#include "database/dao/events/EventDaos.h"
#include "database/dao/events/TeamChestMetaDao.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "events/teamchest/TeamChestEventData.h"
#include "events/teams/TeamMembers.h"
#include "player/ServerClaim.h"

namespace card::protobuf::messages {
class GetTeamChestInfoResponseMessage;
}

namespace game {
// Saved levels contain these numbers.
enum class TeamChestState {
  NotAvailable,
  NotShown,  // the player has never seen it
  WaitingForLevelRequirement,
  WaitingForTeamJoin,
  Restrained,  // the player's balls belong to a team that he has left
  Playing,
  WaitingForClaim  // the time is over, or the team has reached its goal
};

// The team chest, which texts call team goal. Levels hold a few balls, and those of won levels count for the whole
// team: with enough of them it opens one chest after the other, for every member who has brought some. Those who have
// brought most get a prize at the end.
class TeamChestEventService final
    : public CatalogueEventServiceBase<TeamChestEventService, TeamChestEventDao, TeamChestEventData, TeamChestMetaDao> {
 public:
  static constexpr int RankPrize = TeamChestEventData::MostChests;  // among the claims, after those of the chests

  int GetEventType() const override { return EventType::TeamChest; }
  int UnlockLevel() const override;
  TeamChestState State() const;
  // The event has a tile that the player can open.
  bool IsSeen() const { return State() >= TeamChestState::WaitingForTeamJoin; }

  // What the player and his team have reached; nothing without an event.
  int PlayerProgress() const;
  int TeamProgress() const;
  int SegmentIndex() const;
  const TeamChestEventData::Segment* Segment() const;
  int64_t ContributedTeamId() const;
  bool IsContributor() const;  // to the team that he is in now
  bool IsRestrained() const;   // his balls belong to a team that he has left
  int ChestCount() const;
  bool IsReached(int chest) const;
  bool IsGoalReached() const { return ChestCount() > 0 && IsReached(ChestCount() - 1); }
  bool IsClaimed(int claim) const;
  bool AreAllChestsClaimed() const;
  // The chests that the team has reached and the player has not claimed.
  std::vector<int> OpenChests() const;
  // How many of them the player may claim; 0 if he has brought nothing.
  int ClaimableChestCount() const;
  // From 1 on, as the server has told last; 0 if the player has brought nothing.
  int PlayerRank() const { return _playerRank; }
  // Empty unless the player's rank pays and has not paid yet.
  std::vector<RewardData> RankRewards() const;

  // `onReceived` is called at once if the server's last answer is fresh.
  void GetMembers(Callback<const TeamMembers&> onReceived, Callback<> onFail);
  // The player has changed his team, and the server has yet to answer: the numbers may be those of the old team.
  bool IsWaitingForNewTeam() const { return _isWaitingForNewTeam; }

  // Asks the server for a chest, or for the prize of the player's rank, and grants what it holds. `isForced`: the
  // player has not asked for it himself.
  void Claim(int claim, bool isForced, Callback<> onSuccess, Callback<> onFail);
  // What was granted and has yet to be shown to the player.
  std::vector<RewardData> TakeUnseenRewards() { return std::exchange(_unseenRewards, {}); }
  bool HasUnseenRewards() const { return !_unseenRewards.empty(); }
  // Ends the event for the player, who has nothing more to get in it.
  void Finish();

  // What a level shows of the event.
  int ItemCount() const;  // balls on top of the heap
  int GainedInLevel() const { return _gainedInLevel; }
  void Collect();

  // Called by the event's dialogs when they are shown.
  void OnJoinDialogShown();
  void OnInfoDialogShown();
  bool HasSeenInfoDialog() const;
  bool ShouldShowJoinDialog();
  bool ShouldShowInfoByItself() const;

  // For the tile: a chest can be claimed that the player has not seen in the dialog, or the event is over and owes him
  // something.
  bool ShouldShowCallToClaim() const;
  // A player who has brought nothing is reminded once while the event goes on, and once after its end. Returns true
  // when it is time, and counts it as done.
  bool TakeReminder();

  bool IsOpenAndAvailable() override { return State() >= TeamChestState::WaitingForLevelRequirement; }
  bool IsReadyToOpenFirstTime() override { return State() == TeamChestState::NotShown; }
  bool ShouldShowTutorial() override;
  void SetTutorialAsShown() override;
  void AddFocusInCommands(CommandList& commands) override;

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnLevelStart() override;
  void OnLevelResume() override;
  void OnLevelWon(int starCount) override;
  void OnLevelEnd() override;
  void OnTimeHack() override;

 private:
  using Meta = TeamChestMetaDao::Row;
  using Answer = card::protobuf::messages::GetTeamChestInfoResponseMessage;

  void OnCatalogueStored(bool isCurrentEventChanged) override;
  void ChooseEvent();
  void OnTeamDataChanged();
  void Store(const Meta& meta);
  void LogState();  // if it has changed
  // False for a player who has had the lesson in an earlier event.
  static bool IsLessonWaiting(const TeamChestMetaEntity& meta);

  CommandList InfoCommands(Callback<> onSuccess, Callback<> onFail);
  void AskForInfo(Callback<> onSuccess = {}, Callback<> onFail = {});
  void OnInfoReceived(int eventId, const Answer& answer);
  std::shared_ptr<Command> ProgressCommand();
  bool TakesBalls() const;
  void AddProgress(int balls);

  static ServerClaim ClaimOf(int eventId, int claim) { return {"team_chest", eventId, claim}; }
  void Pay(const Meta& meta, int claim, int rank, bool isForced);

  int _gainedInLevel = 0;
  bool _hasAnyLevelEnded = false;  // since the game was started
  int64_t _teamId = 0;             // at the last OnTeamDataChanged
  TeamChestState _loggedState{};
  bool _isWaitingForNewTeam = false;
  TeamMembers _members;
  int64_t _membersTime = 0;
  int _playerRank = 0;
  std::vector<RewardData> _unseenRewards;
  Subscription _teamChanged;
};
}  // namespace game
