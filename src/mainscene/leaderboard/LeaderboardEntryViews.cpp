#include "mainscene/leaderboard/LeaderboardEntryViews.h"

#include <fmt/format.h>

#include "database/dao/UserPropertiesDao.h"
#include "engine/scene/ComponentClass.h"
#include "mainscene/leaderboard/LeaderboardService.h"

namespace game {
COMPONENT(RankMedal);
COMPONENT(UserLeaderboardEntryView);
COMPONENT(TeamLeaderboardEntryView);
COMPONENT(SeasonWinner);
COMPONENT(UsersMastersLeaderboardEntryView);
COMPONENT(TeamsMastersLeaderboardEntryView);

// PENDING(social): the profile picture with its frame and badge in place of the portraits, for the player's own record
// that of ProfileService; in rows of teams and in team lines the badge of ResourcesService.GetTeamBadgeSprite
// PENDING(social): a tap on a row or on a winning team calls HideScrollButtons of the LeaderboardInnerView above it and
// ViewTeamButtonService.ToggleButton with the team and PageTriggerSourceType.Leaderboard
// PENDING(events): GoldenTextHelper.HandleShiny for names by RivetPassEventService: IsPremiumWithActivePass for the
// player's own, IsEqualToCurrentActivePassId with activePassId for all others

void RankMedal::Show(int rank, bool isPlus) {
  const size_t medal = rank >= 1 && size_t(rank) < _rankSprites.size() ? size_t(rank) : _rankSprites.size();
  _rankSpriteRenderer->SetSprite(_rankSprites.at(medal - 1));
  _rankText->SetText(isPlus ? fmt::format("{}+", rank - 1) : std::to_string(rank));
}

static std::string NicknameOf(const pb::UserDetailMetaData& user) {
  return user.nickname().empty() ? fmt::format("Player{}", user.userid()) : user.nickname();
}

void UserLeaderboardEntryView::Initialize(const std::shared_ptr<LeaderboardEntryData<pb::UserDetailMetaData>>& data) {
  const pb::UserDetailMetaData& user = data->Record;
  _rank->Show(data->Rank, data->IsPlus);
  _nicknameText->SetText(NicknameOf(user));
  // PENDING(social): a player who has changed his team since sees the one of SocialService.TeamData
  const int64_t ownTeam = UserPropertiesDao::Instance().TeamId();
  const bool isOldTeam = data->IsPlayer && user.teamid() != ownTeam;
  _teamNameText->SetText(isOldTeam ? "" : user.teamname());
  _nicknameText->Object().SetLocalPosition({0, _teamNameText->Text().empty() ? -0.26f : 0, 0});
  _levelText->SetText(std::to_string(user.levelscore()));
}

void TeamLeaderboardEntryView::Initialize(const std::shared_ptr<LeaderboardEntryData<pb::TeamMetaData>>& data) {
  constexpr int mostMembers = 50;
  const pb::TeamMetaData& team = data->Record;
  _rank->Show(data->Rank, data->IsPlus);
  _teamNameText->SetText(team.name());
  _membersText->SetText(fmt::format("{}/{}", std::min(team.count(), mostMembers), mostMembers));
  _scoreText->SetText(std::to_string(team.score()));
}

void SeasonWinner::Show(const std::string& name, const std::string& teamName, int score) {
  _nameText->SetText(name);
  _teamNameText->SetText(teamName);
  _scoreText->SetText(std::to_string(score));
}

// Shows as many winners as there are and places for them.
template <class Winners, class Show>
static void ShowWinners(const std::vector<Ref<SeasonWinner>>& places, const Winners& winners, Show show) {
  for (int i = 0; i < int(places.size()); ++i) {
    places[size_t(i)]->Object().SetActive(i < winners.size());
    if (i < winners.size()) show(*places[size_t(i)], winners[i]);
  }
}
void UsersMastersLeaderboardEntryView::Initialize(
    const std::shared_ptr<LeaderboardEntryData<pb::HallOfFameUserMetaData>>& data) {
  _dateText->SetText(LeaderboardService::GetSeasonDate(data->Record.seasonid()));
  ShowWinners(_winners, data->Record.winners().users(), [](SeasonWinner& place, const pb::UserDetailMetaData& user) {
    place.Show(NicknameOf(user), user.teamid() ? user.teamname() : "", user.levelscore());
  });
}
void TeamsMastersLeaderboardEntryView::Initialize(
    const std::shared_ptr<LeaderboardEntryData<pb::HallOfFameTeamMetaData>>& data) {
  _dateText->SetText(LeaderboardService::GetSeasonDate(data->Record.seasonid()));
  ShowWinners(_winners, data->Record.winners().teams(),
              [](SeasonWinner& place, const pb::TeamMetaData& team) { place.Show(team.name(), "", team.score()); });
}
}  // namespace game
