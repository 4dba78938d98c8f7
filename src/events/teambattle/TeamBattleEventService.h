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
  NotShown,                 // nobody has seen it
  WaitingForUserEventJoin,  // the server does not know yet that he has
  WaitingForLevelRequirement,
  WaitingForTeamJoin,       // he has no team
  WaitingForTeamEventJoin,  // his team has not joined the battle
  WaitingForTutorial,       // it has, and he does not know yet what for
  Playing,
  Restrained,  // what he has brought belongs to another team
  ShowResult,
  ShowRestrainedResult,
  WaitingForRewardRestoration,  // it is over, his team took no part, and his own road still has to pay
  Completed
};
// What the server makes of a request.
enum class TeamBattleStatus {
  Success,
  Joined,             // the player takes part from now on
  NeedSync,           // it knows better, and its record counts
  NeedEventFullSync,  // the same, also for another event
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
  // All that the server tells of the others.
  struct Standings {
    std::vector<Team> Teams{};  // the best first
    TeamMembers Members;        // of his own team
    int EventId;
    int64_t TeamId, Time;
  };
  // What the ranks have paid.
  struct RankPrizes {
    int TeamRank = 0, PlayerRank = 0;
    int Chest = -1;  // in which those for the team come; -1 for none
    std::vector<RewardData> ForTeam = {}, ForPlayer = {};
  };

  int GetEventType() const override { return EventType::TeamBattle; }
  int UnlockLevel() const override;
  TeamBattleState State() const;
  // The time has run out since it was last told.
  bool IsStateOld() const { return State() != _state; }
  void Refresh();
  // The player can look at it.
  bool IsSeen() const;
  bool IsResultDue() const;
  // What he has brought belongs to another team.
  bool IsRestrained() const;

  // What the player and his team have reached; 0 where he has no part in it.
  int UserProgress() const;
  int TeamProgress() const;
  // From 1 on; 0 while it is not known, and for who has none.
  int TeamRank() const;
  int PlayerRank() const;
  // His own road. Null while he has none.
  const PersonalRoad* Road() const;
  int SegmentIndex() const;
  int ClaimedSteps() const;
  int SeenProgress() const;  // as the player has last seen it
  int CompletedSteps() const;
  int ClaimableStepCount() const { return std::max(CompletedSteps() - ClaimedSteps(), 0); }
  std::vector<RewardData> StepRewards() const;  // of those
  std::vector<RewardData> TakePaidStepRewards() { return std::exchange(_paidStepRewards, {}); }
  // False, and nothing happens, where none waits.
  bool TryClaimSteps(Callback<> onSuccess, Callback<> onFail);
  // They wait, and no dialog of a battle that he takes part in will claim them.
  bool ShouldRestoreSteps() const;

  // `onReceived` is called at once where the server's last answer is fresh.
  void GetStandings(Callback<const Standings&> onReceived, Callback<> onFail);
  // He has brought something, and the battle is over.
  bool HasRightToRankRewards() const;
  RankPrizes DuePrizes() const;
  void ClaimRanks(Callback<> onSuccess, Callback<> onFail);
  RankPrizes TakePaidRanks() { return std::exchange(_paidRanks, {}); }
  // Something was paid that he has yet to see.
  bool HasUnseenPrizes() const {
    return !_paidStepRewards.empty() || !_paidRanks.ForTeam.empty() || !_paidRanks.ForPlayer.empty();
  }

  // Brings his team into the battle.
  void JoinTeam(Callback<> onSuccess, Callback<> onFail);
  // Whether a team may still join.
  bool IsJoinTime() const;

  // What a level shows of it.
  int ItemCount() const;  // pieces on top of its heap
  int GainedInLevel() const { return _gainedInLevel; }
  void Collect();

  // Its dialogs say when they are shown.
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

  // For its command.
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
  void OnFullSync() override { AskForInfo({}, {}); }
  void OnTimeHack() override { AskForInfo({}, {}); }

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
  void AskForInfo(Callback<> onSuccess, Callback<> onFail);
  // Whether the server has done what it was asked for.
  template <class Answer>
  bool Take(TeamBattleStatus status, const Answer& answer);
  bool Take(TeamBattleStatus status, const Info* info, int syncId);
  void Follow(const Meta& meta, const Info& info, int syncId);
  void TakeOver(const Info& info, int syncId);
  void KeepStandings(const Info& info);
  // Null where the last ones were those of another team.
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

  TeamBattleState _state{};  // as it was last told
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
