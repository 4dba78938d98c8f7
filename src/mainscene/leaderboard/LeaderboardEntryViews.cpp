#include "mainscene/leaderboard/LeaderboardEntryViews.h"

#include <fmt/format.h>

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/ForeignText.h"
#include "foundation/texts/GlyphTextUtils.h"
#include "foundation/texts/LocalizationUtils.h"
#include "mainscene/leaderboard/LeaderboardService.h"
#include "mainscene/leaderboard/ViewTeamButton.h"
#include "player/PremiumPass.h"
#include "player/UserService.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileRandomUtil.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileView.h"
#include "social/reports/ReportableText.h"
#include "social/teams/SocialService.h"
#include "ui/GoldenTextHelper.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/LeaderboardBaseView.h"

namespace game {
COMPONENT(RankMedal);
COMPONENT(LeaderboardPicture);
COMPONENT(UserLeaderboardEntryView);
COMPONENT(TeamLeaderboardEntryView);
COMPONENT(SeasonWinner);
COMPONENT(UsersMastersLeaderboardEntryView);
COMPONENT(TeamsMastersLeaderboardEntryView);

void RankMedal::Show(int rank, bool isPlus) {
  const size_t medal = rank >= 1 && size_t(rank) < _rankSprites.size() ? size_t(rank) : _rankSprites.size();
  _rankSpriteRenderer->SetSprite(_rankSprites.at(medal - 1));
  _rankText->SetText(isPlus ? fmt::format("{}+", rank - 1) : std::to_string(rank));
}

static ProfileViewModel LookOf(const pb::UserDetailMetaData& user) {
  return ProfileRandomUtil::LookOf(user.userid(), user.avatarid(), user.frameid(), user.badgeid());
}
void LeaderboardPicture::Show(const pb::UserDetailMetaData& user) {
  // The server's record of the player himself may be older than his present look.
  auto& own = ProfileService::Instance();
  const bool isPlayer = user.userid() == UserService::Instance().UserId();
  const ProfileViewModel look = isPlayer ? own.PlayerProfileViewModel() : LookOf(user);
  if (_profileView)
    _profileView->Show(look);
  else
    _profileView = &ProfileAssetProvider::Instance().GetProfileViewWithBadge(look, Object());
  _profileView->SetSortingData({_teamBadge->Layer(), _teamBadge->Order()});
  _profileView->SetMaskInteraction(_teamBadge->MaskInteraction());
  _changed.End();
  if (isPlayer)
    _changed =
        own.OnModelChange.Subscribe({this, [this](const ProfileViewModel& changed) { _profileView->Show(changed); }});
}

static void HideScrollButtons(const SceneObject& row) {
  row.GetInParents<LeaderboardInnerView>()->HideScrollButtons();
}
static void MakeReportable(TextRenderer& text, UserGeneratedContentReportType type, ReportableContentIdentifier whose,
                           std::vector<TooltipButton> sideButtons = {}) {
  ReportableText::Make(text, {.ReportType = type,
                              .GetIdentifier = [whose] { return whose; },
                              .SideButtons = std::move(sideButtons),
                              .AdditionalAction = {&text, [&text] { HideScrollButtons(text.Object()); }}});
}
// A tap on the row shows a button that leads to the team.
static void LeadToTeam(ActionButton& row, const pb::TeamMetaData& team) {
  row.SetSoundEnabled(team.teamid() > 0);
  row.SetHapticEnabled(team.teamid() > 0);
  row.AssignAction({&row, [&row, team] {
    HideScrollButtons(row.Object());
    ViewTeamButton::Toggle(row, team);
  }});
}
// The names of others were checked only by the games in which they were typed.
static std::string Shown(const std::string& name) {
  return ForeignText::Shown(name, ForeignText::Name);
}
// What a row can tell about a team.
static pb::TeamMetaData TeamOf(int64_t id, int badgeId, const std::string& name) {
  pb::TeamMetaData team;
  team.set_teamid(id);
  team.set_badgeid(badgeId);
  team.set_name(Shown(name));
  return team;
}
static pb::TeamMetaData TeamOf(const pb::UserDetailMetaData& user) {
  return TeamOf(user.teamid(), user.teambadgeid(), user.teamname());
}
static std::string NicknameOf(const pb::UserDetailMetaData& user) {
  return UserService::Instance().NameInList(user.userid(), user.nickname());
}

// Shows the nickname in gold if the player has bought the season pass.
static void MakeGolden(TextRenderer& nickname, const pb::UserDetailMetaData& user) {
  GoldenTextHelper::HandleShiny(nickname, PremiumPass::HasGoldenName(user.userid(), user.activepassid()));
}

void UserLeaderboardEntryView::Initialize(const std::shared_ptr<LeaderboardEntryData<pb::UserDetailMetaData>>& data) {
  const pb::UserDetailMetaData& user = data->Record;
  _rank->Show(data->Rank, data->IsPlus);
  _picture->Show(user);
  ShowWho(*data);
  MakeGolden(*_nicknameText, user);
  _levelText->SetText(std::to_string(user.levelscore()));
  if (!data->IsPlayer)
    return MakeReportable(*_nicknameText, UserGeneratedContentReportType::Nick,
                          ReportableContentIdentifier::OfUser(user.userid()),
                          ViewTeamButton::Make(Object(), TeamOf(user)));
  const Callback<> show{this, [this, data] { ShowWho(*data); }};
  _renamed = UserService::Instance().OnNicknameChanged.Subscribe(show);
  _teamChanged = SocialService::Instance().OnTeamDataChanged.Subscribe(show);
}
void UserLeaderboardEntryView::ShowWho(const LeaderboardEntryData<pb::UserDetailMetaData>& data) {
  const auto& social = SocialService::Instance();
  pb::TeamMetaData team = TeamOf(data.Record);
  if (data.IsPlayer && social.TeamId() != team.teamid())  // he may have changed his team as well
    team = TeamOf(social.TeamId(), 0, social.TeamName());
  _nicknameText->SetText(NicknameOf(data.Record));
  _teamNameText->SetText(team.name());
  _nicknameText->Object().SetLocalPosition({0, _teamNameText->Text().empty() ? -0.26f : 0, 0});
  LeadToTeam(*_button, team);
}
void UserLeaderboardEntryView::OnRecycle() {
  _renamed.End();
  _teamChanged.End();
  ReportableText::Remove(*_nicknameText);
  PoolableScrollEntryView::OnRecycle();
}

void TeamLeaderboardEntryView::Initialize(const std::shared_ptr<LeaderboardEntryData<pb::TeamMetaData>>& data) {
  const pb::TeamMetaData& team = data->Record;
  _rank->Show(data->Rank, data->IsPlus);
  _picture->ShowTeamBadge(team.badgeid());
  _teamNameText->SetText(Shown(team.name()));
  _membersText->SetText(SocialService::MemberCount(team.count()));
  _scoreText->SetText(LocalizationUtils::ToGroupedString(team.score()));
  LeadToTeam(*_button, TeamOf(team.teamid(), team.badgeid(), team.name()));
}

void SeasonWinner::Show(const pb::UserDetailMetaData& user) {
  _picture->Show(user);
  GlyphTextUtils::FitTextToWidth(*_nameText, NicknameOf(user));
  MakeGolden(*_nameText, user);
  GlyphTextUtils::FitTextToWidth(*_teamNameText, user.teamid() ? Shown(user.teamname()) : "");
  _teamBadge->SetSprite(user.teamid() ? ResourcesService::GetTeamBadgeSprite(user.teambadgeid()) : nullptr);
  constexpr float gap = 0.25f;  // from the middle of the badge to the name
  _teamBadge->Object().SetLocalPosition({_teamNameText->Layout().Ink.X - gap, 0, 0});
  _scoreText->SetText(std::to_string(user.levelscore()));
  MakeReportable(*_nameText, UserGeneratedContentReportType::Nick, ReportableContentIdentifier::OfUser(user.userid()));
  if (user.teamid())
    MakeReportable(*_teamNameText, UserGeneratedContentReportType::TeamName,
                   ReportableContentIdentifier::OfTeam(user.teamid()));
  _teamButton->SetEnabled(false);
}
void SeasonWinner::Show(const pb::TeamMetaData& team) {
  _picture->ShowTeamBadge(team.badgeid());
  GlyphTextUtils::FitTextToWidth(*_nameText, Shown(team.name()));
  _teamNameText->SetText("");
  _scoreText->SetText(LocalizationUtils::ToGroupedString(team.score()));
  LeadToTeam(*_teamButton, TeamOf(team.teamid(), team.badgeid(), team.name()));
}
void SeasonWinner::StopReports() {
  ReportableText::Remove(*_nameText);
  ReportableText::Remove(*_teamNameText);
}

template <class T>
template <class Winners>
void MastersLeaderboardEntryView<T>::Show(int seasonId, const Winners& winners) {
  _dateText->SetText(LeaderboardService::GetSeasonDate(seasonId));
  for (int i = 0; i < int(_winners.size()); ++i) {
    const auto& place = _winners[size_t(i)];
    place->Object().SetActive(i < winners.size());
    if (i < winners.size()) place->Show(winners[i]);
  }
}
void UsersMastersLeaderboardEntryView::Initialize(
    const std::shared_ptr<LeaderboardEntryData<pb::HallOfFameUserMetaData>>& data) {
  Show(data->Record.seasonid(), data->Record.winners().users());
}
void TeamsMastersLeaderboardEntryView::Initialize(
    const std::shared_ptr<LeaderboardEntryData<pb::HallOfFameTeamMetaData>>& data) {
  Show(data->Record.seasonid(), data->Record.winners().teams());
}
}  // namespace game
