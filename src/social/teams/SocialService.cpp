/*
 * Holds what the game knows about the player's team and carries its requests to the server. The
 * stored TeamId decides which team is his; `_team` is a copy of that team's data and counts only
 * while its id matches. Commands go out through Ask, and their replies get null if no answer came.
 * A reply brings the local state up to date before it calls the caller's callback, so the callback
 * can rely on it. GetSocialInfo repairs that state when an answer was lost: it adopts the server's
 * team id, notices a kick and settles the fee for founding a team.
 */
#include "social/teams/SocialService.h"

#include <fmt/format.h>
#include <seasonalLeaderboardData.pb.h>

#include "analytics/attribution/AppsFlyerService.h"
#include "backend/GameBackendService.h"
#include "backend/HomeCommands.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/ForeignText.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/leaderboard/LeaderboardDataService.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "player/InventoryService.h"
#include "social/chat/blocking/UserChatBlockService.h"
#include "social/chat/socket/SocketService.h"
#include "social/teams/SocialPage.h"
#include "social/teams/TeamAnalytics.h"
#include "social/teams/TeamCommands.h"
#include "social/teams/TeamFee.h"
#include "system/DeviceUtils.h"
#include "system/FocusService.h"

namespace game {
static const Listed<FocusInCommands> TeamInfo{{FocusInCommands::Place::Social, [](CommandList& commands) {
  SocialService::Instance().AddFocusInCommands(commands);
}}};

namespace {
void UpdateMark() {
  if (auto* home = MainSceneUI::Find()) home->BottomPanel().UpdateMarks();
}
// 0 as long as the leaderboard data has not arrived, so the scores sent to analytics then leave
// the player's share out.
int GetUserLevelScore() {
  const auto data = LeaderboardDataService::Instance().SeasonalLeaderboardData();
  return data ? data->user().levelscore() : 0;
}

// What other players have written was checked only by their own games.
void Tidy(pb::TeamMetaData& team) {
  team.set_name(ForeignText::Shown(team.name(), ForeignText::Name));
  team.set_teamtext(ForeignText::Shown(team.teamtext(), ForeignText::TeamDescription));
}
void Tidy(pb::TeamData& team) {
  auto& meta = *team.mutable_teammetadata();
  Tidy(meta);
  for (auto& member : *team.mutable_teammembers())
    member.set_nickname(ForeignText::Shown(member.nickname(), ForeignText::Name));
  if (meta.badgeid() >= 0 && meta.badgeid() <= SocialService::LastBadgeId) return;
  LogManager::LogWarning(LogTag::Social, "Received unexpected team badge id! Badge id: {0}", meta.badgeid());
  // Picks a badge from the team's id, so the same team gets the same one each time. If LastBadgeId
  // were 19, team 47 would get 47 % 20 = 7. The absolute value is taken of the remainder, which
  // keeps the result in range for negative ids too.
  meta.set_badgeid(int(std::abs(meta.teamid() % (SocialService::LastBadgeId + 1))));
}
template <class Answer>
SocialService::TeamList TeamsOf(const Answer* answer) {
  if (!answer) return {};
  SocialService::TeamList teams(answer->teams().begin(), answer->teams().end());
  // An id of 0 stands for no team throughout this class, so such entries could be neither shown
  // nor joined. They go before Tidy spends work on them.
  std::erase_if(teams, [](const auto& team) { return team.teamid() <= 0; });
  for (auto& team : teams) Tidy(team);
  return teams;
}
template <class Answer>
int StatusOf(const Answer* answer) {
  // A lost answer becomes a status of its own, so callers can tell it from a refusal by the
  // server.
  return answer ? answer->statuscode() : SocialService::ResultConnectionFailure;
}
// `onAnswer` gets null if no answer has come.
template <class Question, class Reply>
std::shared_ptr<Command> Make(typename Question::Request request, Reply onAnswer, CommandRules rules = {}) {
  using Answered = Callback<const typename Question::Answer*>;
  return std::make_shared<Question>(std::move(request), Answered{&SocialService::Instance(), std::move(onAnswer)},
                                    rules);
}
template <class Question, class Reply>
void Ask(typename Question::Request request, Reply onAnswer, CommandRules rules = {}) {
  GameBackendService::Instance().Send(Make<Question>(std::move(request), std::move(onAnswer), rules));
}
}  // namespace

SocialService::SocialService() = default;
SocialService::~SocialService() = default;

void SocialService::Initialize() {
  if (IsOpen()) return TryConnectToSocial();
  LogManager::LogInfo(LogTag::Social,
                      "Will not initialize social service because user did not reached minimum required level yet.");
}

bool SocialService::IsOpen() const {
  return InventoryService::Instance().CurrentLevel() >= LevelDependencies::SocialUnlock;
}
bool SocialService::HasTeam() const {
  // The stored id says something only after the server has told it at least once.
  return UserPropertiesDao::Instance().SocialInfoReceivedBefore() && TeamId() != 0;
}
int64_t SocialService::TeamId() const {
  return UserPropertiesDao::Instance().TeamId();
}
const pb::TeamData* SocialService::Team() const {
  const int64_t id = TeamId();
  // JoinTeam and CreateTeam store a new id without touching `_team`. Comparing the ids hides the
  // data of a former team until TakeTeam brings that of the new one.
  return id != 0 && _team && _team->teammetadata().teamid() == id ? _team.get() : nullptr;
}
std::string SocialService::TeamName() const {
  const pb::TeamData* team = Team();
  return team ? team->teammetadata().name() : "";
}
// The result points into `_team`. It must not be kept across TakeTeam or TriggerTeamLeaveActions,
// which replace or delete that data.
const pb::TeamMemberData* SocialService::FindMember(int64_t userId) const {
  const pb::TeamData* team = Team();
  if (!team) return nullptr;
  const auto found = std::ranges::find(team->teammembers(), userId, &pb::TeamMemberData::userid);
  return found == team->teammembers().end() ? nullptr : &*found;
}
std::string SocialService::MemberCount(int count) {
  // The first number is capped: if the limit were 50, a count of 53 would read "50/50".
  return fmt::format("{}/{}", std::min(count, MaxTeamMembersCount), MaxTeamMembersCount);
}
bool SocialService::IsTeamDataFocusValid() const {
  // The data is fresh only within the focus period in which TakeTeam stored it; once the counter
  // has moved on, it should be requested again.
  return Team() && _teamDataFocus == FocusService::Instance().FocusCounter();
}

bool SocialService::TeamChatEnabled() const {
  return GeneralPreferences::TeamChatEnabled();
}
void SocialService::SetTeamChatEnabled(bool isEnabled) {
  if (GeneralDao::Instance().IsTeamChatProhibited() || isEnabled == TeamChatEnabled()) return;
  GeneralPreferences::SetTeamChatEnabled(isEnabled);
  OnTeamChatStateChanged();
}

void SocialService::GetSocialInfo(Callback<int, int64_t> onAnswer) {
  // CreateTeam raises `_foundings` when it asks and again when it hears the outcome, so the number
  // is odd while a founding is open. Requested at 2 and answered at 2, the info may settle the
  // fee. Requested at 3, or requested at 2 and answered at 3, it may not, since it could have been
  // written before the team existed.
  const int foundings = _foundings;
  Ask<GetSocialInfoCommand>({}, [this, onAnswer, foundings](const pb::GetSocialInfoResponseMessage* info) {
    if (!info) return onAnswer(ResultConnectionFailure, 0);
    SocketService::Instance().SetAuthenticationData(info->teamid(), info->token());
    // The answer settles the fee only if no founding was under way when it was requested, nor has begun since.
    TakeSocialInfo(info->teamid(), foundings == _foundings && foundings % 2 == 0);
    onAnswer(ResultSuccess, info->teamid());
  });
}
void SocialService::TakeSocialInfo(int64_t teamId, bool isAfterFounding) {
  auto& player = UserPropertiesDao::Instance();
  // The server knows no team but the game does, so the player was removed in the meantime. This
  // has to run before the new id is stored, because TriggerTeamLeaveActions reads the old team's
  // data through Team(). It also sets the id to 0, so the comparison below then finds nothing to
  // change.
  if (teamId == 0 && TeamId() != 0) {
    LogManager::LogWarning(LogTag::Social, "User was kicked while not connected to social!");
    TriggerTeamLeaveActions(LeaveReason::Kick);
  }
  if (teamId != TeamId()) player.TeamId.Set(teamId);
  if (!player.SocialInfoReceivedBefore()) player.SocialInfoReceivedBefore.Set(true);
  if (isAfterFounding) TeamFee::Settle(teamId != 0);
  UpdateMark();
}
void SocialService::TryConnectToSocial() {
  GetSocialInfo({this, [this](int status, int64_t) { UpdateSocialPageView(status == ResultSuccess); }});
}
void SocialService::UpdateSocialPageView(bool isConnected) const {
  using enum SocialPageViewType;
  auto* page = SocialPage::Find();
  if (!page) return;
  // The first case that applies wins. A failed request shows NoConnection even to a player whose
  // team is known, and the team id matters only once the level and the connection are fine.
  const auto view = !isConnected                         ? NoConnection
                    : !IsOpen()                          ? Locked
                    : !NetworkUtils::IsThereConnection() ? NoConnection
                    : TeamId() != 0                      ? TeamPage
                                                         : SearchTeam;
  // A late answer must not take away the form that he fills in.
  if (view != SearchTeam || page->CurrentView() != CreateTeam) page->SetPageView(view);
}

void SocialService::GetTeamSuggestions(Callback<int, const TeamList&> onAnswer) {
  const auto answered = [onAnswer](const auto* answer) {
    onAnswer(answer ? ResultSuccess : ResultConnectionFailure, TeamsOf(answer));
  };
  Ask<GetTeamSuggestionCommand>({}, answered, {.ScopeIdBound = ServiceScopeType::MainSceneScope});
}
void SocialService::SearchTeam(const std::string& searchTerm, Callback<int, const TeamList&> onAnswer) {
  pb::SearchTeamMessage request;
  request.set_searchterm(searchTerm);
  Ask<SearchTeamCommand>(request, [onAnswer](const auto* answer) {
    onAnswer(answer ? ResultSuccess : ResultConnectionFailure, TeamsOf(answer));
  });
}

void SocialService::GetTeamInfo(int64_t teamId, Callback<int, const pb::TeamData&> onAnswer) {
  GameBackendService::Instance().Send(TeamInfoCommands(teamId, std::move(onAnswer)));
}
void SocialService::AddFocusInCommands(CommandList& commands) {
  for (auto& command : TeamInfoCommands(TeamId(), {})) commands.push_back(std::move(command));
}
// The list of blocked users travels with each request for a team. Any team may be asked for:
// OnTeamDataReceived fires for all of them, while TakeTeam keeps only the player's own.
CommandList SocialService::TeamInfoCommands(int64_t teamId, Callback<int, const pb::TeamData&> onAnswer) {
  pb::GetTeamInfoMessage request;
  request.set_teamid(teamId);
  const auto answered = [this, onAnswer](const auto* answer) {
    const int status = answer ? ResultSuccess : ResultConnectionFailure;
    // Stays empty if the answer is missing or has no team in it. The status can be ResultSuccess
    // even then, so a receiver has to look at the team's id as well.
    pb::TeamData team;
    if (answer && answer->has_teamdata()) {
      team = answer->teamdata();
      Tidy(team);
      // Comes after Tidy, so that the kept copy is tidied too, and before `onAnswer`, so that
      // Team() is already up to date there.
      TakeTeam(team);
    }
    onAnswer(status, team);
    OnTeamDataReceived(status, team);
  };
  return {Make<GetTeamInfoCommand>(request, answered), UserChatBlockService::Instance().GetBlockedUsersListCommand()};
}
void SocialService::TakeTeam(const pb::TeamData& team) {
  // Also drops a late answer about a team that the player has left since the request.
  if (TeamId() == 0 || team.teammetadata().teamid() != TeamId()) return;
  _team = std::make_unique<pb::TeamData>(team);
  _teamDataFocus = FocusService::Instance().FocusCounter();
  OnTeamDataChanged();
}

void SocialService::CreateTeam(const pb::TeamMetaData& team, Callback<int> onAnswer) {
  pb::CreateTeamMessage request;
  *request.mutable_teammetadata() = team;
  // Must precede the request, so that an answer to GetSocialInfo that arrives during the founding
  // does not settle the fee.
  ++_foundings;
  Ask<CreateTeamCommand>(request, [this, team, onAnswer](const auto* answer) {
    constexpr int refused = 1;
    // Comes first and for every outcome, a lost answer included. If it were skipped, the number
    // would stay odd and GetSocialInfo could not settle the fee.
    ++_foundings;
    // A success without a usable team id counts as refused. Storing an id of 0 would leave the
    // player without a team although he was told that it was founded.
    const bool isNothing = answer && answer->statuscode() == ResultSuccess && answer->teamid() <= 0;
    const int status = isNothing ? refused : StatusOf(answer);
    if (status == ResultSuccess) {
      UserPropertiesDao::Instance().TeamId.Set(answer->teamid());
      UpdateMark();
      TeamAnalytics::SendTeamCreateData(team, answer->teamid());
      LogManager::LogInfo(LogTag::Social, "Team {0} created with a {1} description, {2} minimum level", team.name(),
                          team.teamtext(), team.level());
    }
    // The fee is still open here. It is settled by the next GetSocialInfo, which
    // SocialPage::WaitForOutcome triggers from this callback after any status but a connection
    // failure.
    onAnswer(status);
    OnTeamJoin(PageTriggerSourceType::PageButton);
  });
}
void SocialService::JoinTeam(const pb::TeamMetaData& team, int triggerReason, Callback<int> onAnswer) {
  pb::JoinTeamMessage request;
  request.set_teamid(team.teamid());
  Ask<JoinTeamCommand>(request, [this, team, triggerReason, onAnswer](const auto* answer) {
    const int status = StatusOf(answer);
    if (status == ResultSuccess) {
      UserPropertiesDao::Instance().TeamId.Set(team.teamid());
      TeamFee::Settle(false);  // the player had no team, so the one that he has paid for was never founded
      UpdateMark();
      // `team` describes the time before the player joined, so he is added here: 10 members with a
      // score of 500 and a player with 20 are sent as 11 and 520.
      TeamAnalytics::SendTeamJoinData(team.teamid(), triggerReason, team.count() + 1,
                                      team.score() + GetUserLevelScore());
      AppsFlyerService::Instance().SendEvent({.Name = "teamjoin"});
      LogManager::LogInfo(LogTag::Social, "User joined a team via {}",
                          PageTriggerSourceType::GetTriggerSourceName(triggerReason));
    }
    onAnswer(status);
    OnTeamJoin(triggerReason);
  });
}
void SocialService::UpdateTeam(const pb::TeamMetaData& team, Callback<int> onAnswer) {
  pb::UpdateTeamMessage request;
  *request.mutable_teammetadata() = team;
  Ask<UpdateTeamCommand>(request, [this, team, onAnswer](const auto* answer) {
    const int status = StatusOf(answer);
    // The player may have lost the team while the request was under way. Then there is no copy to
    // edit, and only the status is passed on.
    if (status == ResultSuccess && Team()) {
      pb::TeamMetaData& known = *_team->mutable_teammetadata();
      // A copy, because `known` refers to the data that is changed next, and the analytics need
      // both states.
      const pb::TeamMetaData before = known;
      // Only these can be changed by the team's leader.
      known.set_teamtext(team.teamtext());
      known.set_badgeid(team.badgeid());
      known.set_level(team.level());
      known.set_closed(team.closed());
      OnTeamDataChanged();
      TeamAnalytics::SendTeamActionData(before, known);
      LogManager::LogInfo(LogTag::Social, "Team information have been edited");
    }
    onAnswer(status);
  });
}
void SocialService::LeaveCurrentTeam(Callback<int> onAnswer) {
  Ask<LeaveTeamCommand>({}, [this, onAnswer](const auto* answer) {
    const int status = StatusOf(answer);
    // Nothing is cleared until the server has confirmed it. After a lost answer the game keeps the
    // team, and GetSocialInfo corrects that later if the player is out.
    if (status == ResultSuccess) TriggerTeamLeaveActions(LeaveReason::SocialPage);
    onAnswer(status);
  });
}
void SocialService::KickFromTeam(int64_t userId, Callback<int, int64_t> onAnswer) {
  pb::KickFromTeamMessage request;
  request.set_targetuserid(userId);
  // Returns `userId` with the status, so the receiver can tell which member the answer is about.
  Ask<KickFromTeamCommand>(request, [onAnswer, userId](const auto* answer) { onAnswer(StatusOf(answer), userId); });
}

// Shared by leaving and by a kick that is noticed later. The order matters: the analytics need the
// old data, and the events come last, so that listeners find no team any more.
void SocialService::TriggerTeamLeaveActions(LeaveReason reason) {
  const pb::TeamData* team = Team();
  // A copy, since `_team` is deleted below. If no data was loaded it is empty, and the limits at 0
  // keep its count from becoming -1.
  const pb::TeamMetaData left = team ? team->teammetadata() : pb::TeamMetaData();
  TeamAnalytics::SendTeamLeaveData(left.teamid(), reason == LeaveReason::Kick, std::max(0, left.count() - 1),
                                   std::max(0, left.score() - GetUserLevelScore()));
  LogManager::LogInfo(LogTag::Social, "User has left the team {}", left.name());
  UserPropertiesDao::Instance().TeamId.Set(0);
  _team.reset();
  UpdateMark();
  SocketService::Instance().Reset();
  OnTeamDataChanged();
  OnTeamLeave();
}
}  // namespace game
