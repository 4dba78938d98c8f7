// What the team battle asks of the server, and what it makes of the answers.
#include <TeamBattle/teamBattleInfoMeta.pb.h>

#include <algorithm>

#include "backend/GameBackendService.h"
#include "events/AnswerStatus.h"
#include "events/teambattle/TeamBattleCommands.h"
#include "events/teambattle/TeamBattleEventService.h"
#include "events/teambattle/TeamBattleFlow.h"
#include "player/UserService.h"
#include "social/teams/SocialService.h"

namespace game {
using enum TeamBattleStatus;

namespace {
TeamBattleStatus Read(const char* command, int status, std::initializer_list<TeamBattleStatus> meanings) {
  return ReadStatus(LogTag::TeamBattle, command, status, meanings);
}
}  // namespace

void TeamBattleEventService::JoinUser() {
  if (State() != TeamBattleState::WaitingForUserEventJoin) return;
  const auto take = [this](const pb::JoinTeamBattleUserResponseMessage& answer) {
    Take(Read("team battle join user", answer.status(), {Joined, Joined, Joined, NeedEventFullSync, Refused, Refused}),
         answer);
  };
  GameBackendService::Instance().Send(std::make_shared<JoinTeamBattleUserCommand>(
      CurrentEventId(), JoinTeamBattleUserCommand::Reply(this, take), Callback<>()));
}
void TeamBattleEventService::JoinTeam(Callback<> onSuccess, Callback<> onFail) {
  const auto take = [this, onSuccess, onFail](const pb::JoinTeamBattleTeamResponseMessage& answer) {
    const auto status =
        Read("team battle join team", answer.status(), {Success, Refused, Success, NeedSync, Refused, Refused});
    Take(status, answer) ? onSuccess() : onFail();
  };
  GameBackendService::Instance().Send(std::make_shared<JoinTeamBattleTeamCommand>(
      CurrentEventId(), JoinTeamBattleTeamCommand::Reply(this, take), onFail));
}
void TeamBattleEventService::OnProgressStored(const pb::SetTeamBattleProgressResponseMessage& answer) {
  Take(Read("team battle set progress", answer.status(), {Success, Refused, Refused, Refused, NeedSync}), answer);
}

std::shared_ptr<Command> TeamBattleEventService::InfoCommand(Callback<> onSuccess, Callback<> onFail) {
  const auto take = [this, onSuccess, onFail](const pb::GetTeamBattleInfoResponseMessage& answer) {
    const auto status =
        Read("team battle get info", answer.status(), {Success, Refused, NeedSync, NeedEventFullSync, Refused});
    Take(status, answer) ? onSuccess() : onFail();
  };
  return std::make_shared<GetTeamBattleInfoCommand>(CurrentEventId(), GetTeamBattleInfoCommand::Reply(this, take),
                                                    std::move(onFail));
}
void TeamBattleEventService::AskForInfo(Callback<> onSuccess, Callback<> onFail) {
  if (!CurrentMeta()) return onFail();
  GameBackendService::Instance().Send(InfoCommand(std::move(onSuccess), std::move(onFail)));
}
void TeamBattleEventService::AskForRecord() {
  if (CurrentEventId() != 0) GameBackendService::Instance().Send(InfoCommand({}, {}));
}
void TeamBattleEventService::OnTeamLeave() {
  const auto leave = [this] {
    const Meta meta = CurrentMeta();
    if (meta && !SocialService::Instance().HasTeam()) {
      meta->IsTeamJoinedToEvent = false;
      meta->LastSeenTeamRank = -1;
      Store(meta);
    }
    TeamBattleFlow::TryRegisterRestoration();
  };
  AskForInfo({this, leave}, {});
}

template <class Answer>
bool TeamBattleEventService::Take(TeamBattleStatus status, const Answer& answer) {
  return Take(status, answer.has_infometa() ? &answer.infometa() : nullptr, answer.syncid());
}
bool TeamBattleEventService::Take(TeamBattleStatus status, const Info* info, int syncId) {
  if (status == Refused) return false;
  const Meta meta = CurrentMeta();
  if (!CanTakeRecord(status, info)) return false;
  KeepStandings(*info);
  if (status == Success)
    Follow(meta, *info, syncId);
  else
    TakeOver(*info, syncId);
  Refresh();
  if (status == NeedSync || status == NeedEventFullSync) ChooseEvent();
  return status == Success || status == Joined;
}

// Takes what only the server knows. The player's own progress may be higher here, because the latest is still on its
// way.
void TeamBattleEventService::Follow(const Meta& meta, const Info& info, int syncId) {
  TeamBattleMetaDao::Instance().Write([&] {
    meta->LastSyncedProgress = SaneCount(info.userprogress());
    meta->UserProgress = std::max(meta->UserProgress, meta->LastSyncedProgress);
    meta->TeamProgress = SaneCount(info.teamprogress());
    meta->ContributedTeamId = info.contributedteamid();
    meta->Segment = info.segment();
    meta->IsTeamJoinedToEvent = info.isteamjoined();
    meta->SyncId = syncId;
    PaySteps(meta, SaneCount(info.lastclaimedmarathonstep()));
    if (info.isrankrewardclaimed()) PayRanks(meta);
    TeamBattleMetaDao::Instance().InsertOrUpdateEntity(meta);
  });
}
// Replaces our record with the server's.
void TeamBattleEventService::TakeOver(const Info& info, int syncId) {
  const int eventId = int(info.eventid());
  const Meta known = TeamBattleMetaDao::Instance().GetMetaEntity(eventId);
  const Meta meta = known ? known : std::make_shared<TeamBattleMetaEntity>(TeamBattleMetaEntity{.Id = eventId});
  meta->UserProgress = 0;
  meta->IsWaitingForDialogTutorial = info.iswaitingfortutorial();
  meta->LastSeenTeamRank = meta->LastSeenClaimableMarathonRewardCount = -1;
  meta->IsFingerTutorialShown = false;
  const Row event = TeamBattleEventDao::Instance().FindByPrimaryKey(eventId);
  const auto* road = event->Data.As<TeamBattleEventData>().Road(info.segment());
  meta->LastSeenProgress = road ? int(road->ProgressOf(SaneCount(info.lastclaimedmarathonstep()))) : 0;
  Follow(meta, info, syncId);
}

void TeamBattleEventService::KeepStandings(const Info& info) {
  const int64_t teamId = SocialService::Instance().TeamId();
  if (info.teams().empty() || teamId == 0) return;
  Standings standings{.Members = TeamMembers(info.users()),
                      .EventId = int(info.eventid()),
                      .TeamId = teamId,
                      .Time = TimeService::Instance().CurrentTimeInSeconds()};
  for (const auto& each : info.teams()) {
    const int progress = SaneCount(each.progress());
    auto& teams = standings.Teams;  // teams with the same progress keep the server's order
    teams.insert(std::ranges::upper_bound(teams, progress, std::greater(), &Team::Progress),
                 {each.teamid(), each.name(), each.badgeid(), progress});
  }
  _standings = std::move(standings);
}
const TeamBattleEventService::Standings* TeamBattleEventService::OwnStandings() const {
  const Row event = CurrentEvent();
  const bool isOwn = _standings && event && _standings->EventId == event->Id &&
                     _standings->TeamId == SocialService::Instance().TeamId();
  return isOwn ? &*_standings : nullptr;
}
void TeamBattleEventService::GetStandings(Callback<const Standings&> onReceived, Callback<> onFail) {
  constexpr int freshFor = 60;
  const auto show = [this, onReceived, onFail] {
    if (!OwnStandings()) return onFail();
    const Standings standings = *_standings;
    onReceived(standings);
  };
  if (OwnStandings() && _standings->Time + freshFor >= TimeService::Instance().CurrentTimeInSeconds()) return show();
  AskForInfo({this, show}, std::move(onFail));
}
int TeamBattleEventService::TeamRank() const {
  const Standings* standings = OwnStandings();
  if (!standings) return 0;
  const auto own = std::ranges::find(standings->Teams, standings->TeamId, &Team::Id);
  return own == standings->Teams.end() ? 0 : int(own - standings->Teams.begin()) + 1;
}
int TeamBattleEventService::PlayerRank() const {
  const Standings* standings = OwnStandings();
  return standings ? standings->Members.RankOf(UserService::Instance().UserId()) : 0;
}
}  // namespace game
