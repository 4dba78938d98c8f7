#pragma once
#include <algorithm>
#include <optional>

#include "database/dao/events/EventDaos.h"
#include "database/dao/events/TeamBattleMetaDao.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "events/teambattle/TeamBattleEventData.h"
#include "events/teams/TeamMembers.h"
#include "player/ServerClaim.h"

namespace card::protobuf::messages {
class SetTeamBattleProgressResponseMessage;
class TeamBattleInfoMeta;
}  // namespace card::protobuf::messages

namespace game {
struct TeamBattleClaim;

enum class TeamBattleState {
  NotAvailable,
  NotShown,                 // the player has never seen it
  WaitingForUserEventJoin,  // the player has seen it, but the server does not know yet
  WaitingForLevelRequirement,
  WaitingForTeamJoin,       // the player has no team
  WaitingForTeamEventJoin,  // the player's team has not joined the battle
  WaitingForTutorial,       // his team has joined, and he has yet to see the lesson
  Playing,
  Restrained,  // the player's pieces belong to a team that he has left
  ShowResult,
  ShowRestrainedResult,
  WaitingForRewardRestoration,  // the battle is over without the player's team, but his own road still has to pay
  Completed
};
// What the server answers to a request.
enum class TeamBattleStatus {
  Success,
  Joined,             // the player takes part from now on
  NeedSync,           // the server's record replaces ours
  NeedEventFullSync,  // the same, even if it is the record of another event
  Refused
};

// The team battle: teams race for ranks with the pieces of pie that their members collect in levels. What a member has
// brought also leads him along a road of his own.
class TeamBattleEventService final : public CatalogueEventServiceBase<TeamBattleEventService, TeamBattleEventDao,
                                                                      TeamBattleEventData, TeamBattleMetaDao> {
 public:
  struct Team {
    int64_t Id;
    std::string Name;
    int BadgeId, Progress;
  };
  // All that the server tells of the teams, and of the members of the player's own one.
  struct Standings {
    std::vector<Team> Teams{};  // the best first
    TeamMembers Members;        // of the player's own team
    int EventId;
    int64_t TeamId, Time;
  };
  // What the ranks have paid.
  struct RankPrizes {
    int TeamRank = 0, PlayerRank = 0;
    int Chest = -1;  // in which the rewards for the team come; -1 for none
    std::vector<RewardData> ForTeam = {}, ForPlayer = {};
  };

  int GetEventType() const override { return EventType::TeamBattle; }
  int UnlockLevel() const override;
  TeamBattleState State() const;
  // The state has changed with time since the last call of Refresh.
  bool IsStateOld() const { return State() != _state; }
  void Refresh();
  // The event has a tile that the player can open.
  bool IsSeen() const;
  bool IsResultDue() const;
  // The player's pieces belong to a team that he has left.
  bool IsRestrained() const;

  // What the player and his team have reached; 0 if he takes no part.
  int UserProgress() const;
  int TeamProgress() const;
  // From 1 on; 0 if there is none, or while it is not known.
  int TeamRank() const;
  int PlayerRank() const;
  // The player's own road; null while he has none.
  const PersonalRoad* Road() const;
  int SegmentIndex() const;
  int ClaimedSteps() const;
  int SeenProgress() const;  // as the player has last seen it
  int CompletedSteps() const;
  int ClaimableStepCount() const { return std::max(CompletedSteps() - ClaimedSteps(), 0); }
  std::vector<RewardData> StepRewards() const;  // of the claimable steps
  std::vector<RewardData> TakePaidStepRewards() { return std::exchange(_paidStepRewards, {}); }
  // Returns false and does nothing if no step is claimable.
  bool TryClaimSteps(Callback<> onSuccess, Callback<> onFail);
  // Steps are claimable, but no dialog of the battle will claim them, because the player takes no part in it any more.
  bool ShouldRestoreSteps() const;

  // `onReceived` is called at once if the server's last answer is fresh.
  void GetStandings(Callback<const Standings&> onReceived, Callback<> onFail);
  // The battle is over, and the player has brought something to it.
  bool HasRightToRankRewards() const;
  RankPrizes DuePrizes() const;
  void ClaimRanks(Callback<> onSuccess, Callback<> onFail);
  RankPrizes TakePaidRanks() { return std::exchange(_paidRanks, {}); }
  // Something was paid that the player has yet to see.
  bool HasUnseenPrizes() const {
    return !_paidStepRewards.empty() || !_paidRanks.ForTeam.empty() || !_paidRanks.ForPlayer.empty();
  }

  // Brings the player's team into the battle.
  void JoinTeam(Callback<> onSuccess, Callback<> onFail);
  // Whether a team may still join.
  bool IsJoinTime() const;

  // What a level shows of the event.
  int ItemCount() const;  // pieces of pie on top of the heap
  int GainedInLevel() const { return _gainedInLevel; }
  void Collect();

  // Called by the event's dialogs when they are shown.
  void OnJoinDialogShown();
  void OnInfoDialogShown();
  void OnProgressSeen();
  void OnLessonShown();
  bool IsLessonDue() const;
  bool HasSeenInfoDialog() const;
  // The tile shows the newest numbers, so that the player knows them from now on.
  void OnTileSeen();
  int LastSeenTeamRank() const;
  int LastSeenClaimableCount() const;

  // Called by SetTeamBattleProgressCommand.
  void OnProgressStored(const card::protobuf::messages::SetTeamBattleProgressResponseMessage& answer);

  bool IsOpenAndAvailable() override;
  bool IsReadyToOpenFirstTime() override;
  bool CanBlockOthersInSamePlace() override { return State() == TeamBattleState::WaitingForUserEventJoin; }
  bool ShouldShowLockedDisplay() override;
  bool ShouldShowTutorial() override;
  void SetTutorialAsShown() override;
  void AddFocusInCommands(CommandList& commands) override;

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnGameStateLoaded() override { ChooseEvent(); }
  void OnLevelStart() override;
  void OnLevelResume() override;
  void OnLevelWon(int starCount) override;
  void OnLevelEnd() override;
  void OnFullSync() override { AskForRecord(); }
  void OnTimeHack() override { AskForRecord(); }

 private:
  using Meta = TeamBattleMetaDao::Row;
  using Info = card::protobuf::messages::TeamBattleInfoMeta;

  void OnCatalogueStored(bool isCurrentEventChanged) override;
  void OnCurrentEventShown() override;
  void ChooseEvent();
  bool IsOverForPlayer() override;
  void Store(const Meta& meta);
  void SendProgress();

  void JoinUser();
  void OnTeamLeave();
  std::shared_ptr<Command> InfoCommand(Callback<> onSuccess, Callback<> onFail);
  // Fails for a player who takes no part, as far as this device knows.
  void AskForInfo(Callback<> onSuccess, Callback<> onFail);
  // Asks also for him: he may have joined the battle on another device.
  void AskForRecord();
  // Takes over what the server has answered. Returns whether it has done what it was asked for.
  template <class Answer>
  bool Take(TeamBattleStatus status, const Answer& answer);
  bool Take(TeamBattleStatus status, const Info* info, int syncId);
  void Follow(const Meta& meta, const Info& info, int syncId);
  void TakeOver(const Info& info, int syncId);
  void KeepStandings(const Info& info);
  // Null if the last standings are of another event or team.
  const Standings* OwnStandings() const;

  enum RankPrize { ForTeam, ForPlayer };
  static ServerClaim StepClaim(int eventId, int step) { return {"team_battle_step", eventId, step}; }
  static ServerClaim RankClaim(int eventId, RankPrize prize) { return {"team_battle_rank", eventId, prize}; }
  void SendClaim(const TeamBattleClaim& claim, Callback<> onSuccess, Callback<> onFail);
  std::vector<ServerClaim> PrizesOf(const TeamBattleClaim& claim);
  std::vector<RewardData> RewardsOfSteps(int from, int to) const;
  void PaySteps(const Meta& meta, int upToStep);
  void PayRanks(const Meta& meta);
  void ForgetClaims(const Info& record);

  TeamBattleState _state{};  // at the last call of Refresh
  std::optional<Standings> _standings;
  int _gainedInLevel = 0;
  std::string _matchId;                      // of the last claim, for statistics
  std::vector<RewardData> _paidStepRewards;  // that the player has yet to see
  RankPrizes _paidRanks;
  Subscription _teamJoined, _teamLeft;
};
}  // namespace game

template <>
struct engine::EnumNames<game::TeamBattleState> {
  static constexpr std::string_view Names[] = {"NotAvailable",
                                               "NotShown",
                                               "WaitingForUserEventJoin",
                                               "WaitingForLevelRequirement",
                                               "WaitingForTeamJoin",
                                               "WaitingForTeamEventJoin",
                                               "WaitingForTutorial",
                                               "Playing",
                                               "Restrained",
                                               "ShowResult",
                                               "ShowRestrainedResult",
                                               "WaitingForRewardRestoration",
                                               "Completed"};
};
