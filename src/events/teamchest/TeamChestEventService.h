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
// The numbers stand in saves of levels.
enum class TeamChestState {
  NotAvailable,
  NotShown,  // nobody has seen it
  WaitingForLevelRequirement,
  WaitingForTeamJoin,
  Restrained,  // what the player has brought belongs to another team
  Playing,
  WaitingForClaim  // the time is over, or the team has reached its goal
};

// The team chest, which texts call team goal. Levels hold a few balls, and those of won levels count for the whole
// team: with enough of them it opens one chest after the other, for everybody who has brought some. Who has brought
// most gets a prize at the end.
class TeamChestEventService final
    : public CatalogueEventServiceBase<TeamChestEventService, TeamChestEventDao, TeamChestEventData, TeamChestMetaDao> {
 public:
  static constexpr int RankPrize = TeamChestEventData::MostChests;  // among the claims, after those of the chests

  int GetEventType() const override { return EventType::TeamChest; }
  int UnlockLevel() const override;
  TeamChestState State() const;
  // The player can look at it.
  bool IsSeen() const { return State() >= TeamChestState::WaitingForTeamJoin; }

  // What the player and his team have reached; nothing without an event.
  int PlayerProgress() const;
  int TeamProgress() const;
  int SegmentIndex() const;
  const TeamChestEventData::Segment* Segment() const;
  int64_t ContributedTeamId() const;
  bool IsContributor() const;  // to the team that he is in now
  bool IsRestrained() const;   // he has brought balls to another one
  int ChestCount() const;
  bool IsReached(int chest) const;
  bool IsGoalReached() const { return ChestCount() > 0 && IsReached(ChestCount() - 1); }
  bool IsClaimed(int claim) const;
  bool AreAllChestsClaimed() const;
  // Those that the team has reached and the player has not claimed.
  std::vector<int> OpenChests() const;
  // How many of them he may claim, because he has brought something.
  int ClaimableChestCount() const;
  // From 1 on, as the server has told last; 0 for who has brought nothing.
  int PlayerRank() const { return _playerRank; }
  // Empty unless his rank pays and has not paid yet.
  std::vector<RewardData> RankRewards() const;

  // `onReceived` is called at once where the server's last answer is fresh.
  void GetMembers(Callback<const TeamMembers&> onReceived, Callback<> onFail);
  // New numbers are on their way, and the present ones may be those of another team.
  bool IsWaitingForNewTeam() const { return _isWaitingForNewTeam; }

  // Asks the server for a chest, or for the prize of the player's rank, and grants what it holds. `isForced`: he has
  // not asked for it himself.
  void Claim(int claim, bool isForced, Callback<> onSuccess, Callback<> onFail);
  // What was granted and has yet to be shown to him.
  std::vector<RewardData> TakeUnseenRewards() { return std::exchange(_unseenRewards, {}); }
  bool HasUnseenRewards() const { return !_unseenRewards.empty(); }
  // There is nothing more for him in it.
  void Finish();

  // What a level shows of it.
  int ItemCount() const;  // balls on top of its heap
  int GainedInLevel() const { return _gainedInLevel; }
  void Collect();

  // Its dialogs say when they are shown.
  void OnJoinDialogShown();
  void OnInfoDialogShown();
  bool HasSeenInfoDialog() const;
  bool ShouldShowJoinDialog();
  bool ShouldShowInfoByItself() const;

  // For the tile. A chest waits that the player has not seen open, or the event is over and owes him something.
  bool ShouldShowCallToClaim() const;
  // Who has brought nothing is reminded once while the event goes on, and once after its end. True when it is time.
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
  int64_t _teamId = 0;             // when the team was last heard of
  bool _isWaitingForNewTeam = false;
  TeamMembers _members;
  int64_t _membersTime = 0;
  int _playerRank = 0;
  std::vector<RewardData> _unseenRewards;
  Subscription _teamChanged;
};
}  // namespace game
