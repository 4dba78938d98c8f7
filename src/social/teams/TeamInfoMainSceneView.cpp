/*
 * Shows one team with its ranked members, and lets the player join it, leave it, edit it or send
 * members away. Initialize displays what is known at once and asks the server for the rest. That
 * answer, like the one after a kick, arrives in OnTeamDataReceive, which replaces _teamData and
 * redraws the texts first and the members second. Joining and leaving close the screen before the
 * request goes out and pass the outcome to SocialPage, whereas a kick keeps the screen open but
 * blocked until fresh data has come.
 */
#include "social/teams/TeamInfoMainSceneView.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/EmojiUtils.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "social/chat/cards/CardRequestService.h"
#include "social/nickname/SetNicknameDialog.h"
#include "social/reports/ReportableText.h"
#include "social/teams/SocialPage.h"
#include "social/teams/SocialService.h"
#include "social/teams/TeamAnalytics.h"
#include "social/teams/TeamBadgeView.h"
#include "social/teams/TeamDataUtils.h"
#include "social/teams/TeamEditDialog.h"
#include "social/teams/TeamEvents.h"
#include "social/teams/TeamQuestionDialog.h"
#include "social/teams/TeamRows.h"
#include "system/AudioService.h"
#include "system/DeviceUtils.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/PoolableScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(TeamInfoMainSceneView);

static void ShowMessage(const std::string& message) {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(message, {SocialPage::Find()->Position(), -2.5f, 0});
}
static void ShowNoConnection() {
  ShowMessage(FastLocalize::Get("message_no_connection"));
}

void TeamInfoMainSceneView::Resize() {
  constexpr float headerHeight = 4.45f, buttonsHeight = 2.1f;
  const Rect room = ResizeMainView();
  // The list gets what the header and the buttons leave over. A room 16.55 high leaves 10 for it,
  // and its centre then lies at 2.1 + 5 = 7.1 above the bottom, because the pane is placed by its
  // middle.
  const float height = room.Height - headerHeight - buttonsHeight;
  _contentContainer->SetLocalPosition({0, room.Y, 0});
  _header->SetLocalPosition({0, room.Height, 0});
  _scrollPane->SetSize({room.Width, height});
  _scrollPane->Object().SetLocalPosition({0, buttonsHeight + height / 2, 0});
  _verticalScrollableArea->ScrollContentToStart();
}

void TeamInfoMainSceneView::Initialize(const pb::TeamMetaData& team, bool returnsToLeaderboard) {
  _returnsToLeaderboard = returnsToLeaderboard;
  *_teamData.mutable_teammetadata() = team;
  _closeButton->AssignAction({this, [this] { Close(); }});
  _joinButton->AssignAction({this, [this] { OnJoinButtonTouch(); }});
  _leaveButton->AssignAction({this, [this] { LeaveTeam(); }});
  _editButton->AssignAction({this, [this] { TeamEditDialog::Open(_teamData.teammetadata()); }});

  auto& social = SocialService::Instance();
  const pb::TeamData* own = social.Team();
  // The player's own team is already known with its members, so it appears in full without
  // waiting. The request below is still sent and brings it up to date.
  if (own && own->teammetadata().teamid() == team.teamid()) {
    _teamData = *own;
    ShowTexts();
    ShowMembers();
  } else {
    // Only the name and the badge of another team are shown from the passed data. The dashes must
    // come after ShowTexts, which fills in all of these labels, and the buttons stay hidden until
    // ShowMembers knows which of them apply.
    ShowTexts();
    for (const auto& text : {_description, _memberCount, _teamScore, _weeklyHelps, _requiredLevel, _teamType})
      text->SetText("-");
    for (SceneObject* button : {&_joinButton->Object(), &_leaveButton->Object(), &_editButton->Object()})
      button->SetActive(false);
    _loadingAnimation->Show(true);
  }
  _helped = CardRequestService::Instance().OnCardRequestHelp.Subscribe({this, [this] {
    // The count is raised in _teamData and not just in the label, so that a later help goes on
    // from there. The next answer from the server replaces it.
    auto& meta = *_teamData.mutable_teammetadata();
    meta.set_helpcount(meta.helpcount() + 1);
    _weeklyHelps->SetText(std::to_string(meta.helpcount()));
  }});
  _sentAway = social.OnTeamLeave.Subscribe({this, [] { SocialPage::Find()->TryCloseTeam(); }});
  social.GetTeamInfo(team.teamid(),
                     {this, [this](int status, const pb::TeamData& received) { OnTeamDataReceive(status, received); }});
}
// Handles the answers to both the first request and the one after a kick. The controls are
// released before anything else, so that every way out leaves the screen usable. With an id of 0,
// _teamData and what is on display stay as they were.
void TeamInfoMainSceneView::OnTeamDataReceive(int status, const pb::TeamData& team) {
  SetBusy(false);
  if (status == SocialService::ResultConnectionFailure) {
    SocialPage::Find()->TryCloseTeam();
    return SocialService::Instance().UpdateSocialPageView(false);
  }
  if (team.teammetadata().teamid() == 0) return;  // there is no such team any more
  _teamData = team;
  ShowTexts();
  ShowMembers();
}

void TeamInfoMainSceneView::ShowTexts() {
  const pb::TeamMetaData& team = _teamData.teammetadata();
  // Must be called after the label's text has been set, because it looks at that text: an empty
  // one loses its report function. The id is copied, so a later report does not depend on
  // _teamData.
  const auto makeReportable = [id = team.teamid()](TypesetterTemplate& text, UserGeneratedContentReportType type) {
    if (text.Text().empty()) return ReportableText::Remove(text);
    ReportableText::Make(
        text, {.ReportType = type, .GetIdentifier = [id] { return ReportableContentIdentifier::OfTeam(id); }});
  };
  _teamName->SetText(team.name());
  makeReportable(*_teamName, UserGeneratedContentReportType::TeamName);
  _description->SetText(EmojiUtils::ParseEmojis(team.teamtext()));
  makeReportable(*_description, UserGeneratedContentReportType::TeamInfo);
  _requiredLevel->SetText(std::to_string(team.level()));
  _teamType->SetText(FastLocalize::Get(team.closed() == 1 ? "team_closed" : "team_open"));
  _teamBadge->SetBadge(team.badgeid());
  _weeklyHelps->SetText(std::to_string(team.helpcount()));
  _teamScore->SetText(LocalizationUtils::ToGroupedString(team.score()));
  _memberCount->SetText(SocialService::MemberCount(team.count()));
}
void TeamInfoMainSceneView::ShowMembers() {
  // A copy is sorted, which leaves the order in _teamData alone.
  std::vector<pb::TeamMemberData> members(_teamData.teammembers().begin(), _teamData.teammembers().end());
  std::ranges::sort(members, [](const auto& a, const auto& b) {
    // Highest level first, then highest clprogress, then lowest user id, so that ties always fall
    // the same way. With (level, clprogress, id), the members (30, 5, 7), (30, 5, 3) and (40, 0,
    // 9) come out as 9, 3, 7.
    return std::tuple(-a.level(), -a.clprogress(), a.userid()) < std::tuple(-b.level(), -b.clprogress(), b.userid());
  });
  const int64_t userId = UserService::Instance().UserId();
  const bool isMember = std::ranges::count(members, userId, &pb::TeamMemberData::userid) > 0;
  // Points into _teamData, not into the sorted copy, and is null if nobody leads the team.
  const pb::TeamMemberData* const leader = TeamDataUtils::TeamLeader(_teamData);
  const bool isLeader = leader && leader->userid() == userId;

  const auto row = [](const char* name) {
    return Template::At(std::string("UI/MainScene/Page/SocialPage/") + name).Root->Get<TeamMemberEntryView>();
  };
  const Callback<int64_t> kick{this, [this](int64_t id) { ShowKickConfirmDialog(id); }};
  // The old rows go first, since this runs again with each answer and would otherwise add the
  // members twice.
  _scrollContent->RemoveAllChildren();
  for (int rank = 1; const pb::TeamMemberData& member : members)
    _scrollContent->AddChild(*row(member.userid() == userId ? "TeamMemberEntryPlayer" : "TeamMemberEntry"),
                             std::make_shared<TeamMemberEntryData>(member, rank++, isLeader ? kick : nullptr));
  _verticalScrollableArea->ScrollContentToStart();

  // Replaces the count that ShowTexts took from the team's summary with the length of the actual
  // list.
  _memberCount->SetText(SocialService::MemberCount(int(members.size())));
  _titleText->SetText(FastLocalize::Get(isMember ? "my_team" : "team"));
  SceneObject& leave = _leaveButton->Object();
  leave.SetActive(isMember);
  // For the leader, two buttons share the row, so this one mirrors the edit button: with that at x
  // = 1.5 it goes to -1.5. Other members see it alone in the middle.
  leave.SetLocalPosition({isLeader ? -_editButton->Object().LocalPosition().x : 0, leave.LocalPosition().y, 0});
  _editButton->Object().SetActive(isLeader);
  _joinButton->Object().SetActive(!isMember);
  _joinButton->SetButtonActiveState(_teamData.teammetadata().closed() != 1 && GetObstacle().empty());
}

void TeamInfoMainSceneView::Close() {
  SocialPage::Find()->TryCloseTeam();
  // The click is played only if the page stays the same.
  if (_returnsToLeaderboard)
    MainSceneUI::Instance().ChangePage(Pages::LeaderboardPageIndex, true);
  else
    AudioService::Instance().Play(AudioTag::UI_Click);
}

// Returns the message for the first thing that keeps the player from joining, or an empty string
// if nothing does. The order decides which message wins if several apply. Whether the team is
// closed is not covered here, so callers test that themselves.
std::string TeamInfoMainSceneView::GetObstacle() const {
  const auto& social = SocialService::Instance();
  const pb::TeamMetaData& team = _teamData.teammetadata();
  // The text names the level to be passed, which is one below the unlock: 20 if teams open at 21.
  if (!social.IsOpen()) return FastLocalize::Get("message_pass_level", LevelDependencies::SocialUnlock - 1);
  if (social.TeamId() != 0) return FastLocalize::Get("message_leave_team");
  // A team of 49 still has room, one of 50 has not. Below, a level equal to the required one is
  // enough.
  if (team.count() >= SocialService::MaxTeamMembersCount) return FastLocalize::Get("message_team_full");
  if (InventoryService::Instance().CurrentLevel() < team.level()) return FastLocalize::Get("message_not_enough_levels");
  return {};
}
// Checks afresh instead of relying on the button's state, which dates from the last ShowMembers. A
// closed team is turned down without a message.
void TeamInfoMainSceneView::OnJoinButtonTouch() {
  if (const std::string obstacle = GetObstacle(); !obstacle.empty())
    return MainSceneUI::Instance().ShowFloatingMessageAtPosition(obstacle,
                                                                 _joinButton->Object().Position() + Vec3(0, 0.95f, 0));
  if (_teamData.teammetadata().closed() == 1) return;
  const Callback<> join{this, [this] { JoinTeam(); }};
  // The same callback serves as both arguments, so joining goes ahead whichever of them the dialog
  // calls.
  SetNicknameDialog::TryOpen("TeamJoin", join, join);
}
void TeamInfoMainSceneView::JoinTeam() {
  SocialPage& page = *SocialPage::Find();
  const int triggerReason = page.TeamInfoTriggerReason();
  // The handler captures nothing from this view, as the answer comes after the screen has been
  // closed.
  const Callback<int> onAnswer = page.WaitForOutcome([](int status) {
    static constexpr const char* reasons[] = {"message_team_full", "message_already_in_team", "message_blocked",
                                              "message_max_join_count_reached"};
    // Refusals start at 1 and the array at 0, so status 3 gives "message_blocked". Success (0), a
    // connection failure (-1) and statuses above 4 show no message here. The test for at least 1
    // must come before the cast, which would turn -1 into a huge number.
    if (status >= 1 && size_t(status) <= std::size(reasons)) ShowMessage(FastLocalize::Get(reasons[status - 1]));
  });
  Close();
  SocialService::Instance().JoinTeam(_teamData.teammetadata(), triggerReason, onAnswer);
}

void TeamInfoMainSceneView::LeaveTeam() {
  // Every dialog below gets this same callback, so leaving works alike whichever of them the
  // player accepts.
  const Callback<> leave{this, [] {
    SocialPage& page = *SocialPage::Find();
    page.TryCloseTeam();
    SocialService::Instance().LeaveCurrentTeam(page.WaitForOutcome());
  }};
  const auto asks = [&leave](const LeaveWarning& warning) { return warning.TryOpen(leave); };
  // any_of stops at the first warning that opens a dialog, so the player never gets two. The plain
  // confirmation follows only if no event had anything to warn of.
  if (std::ranges::any_of(Listed<LeaveWarning>::All(), asks)) return;
  TeamQuestionDialog::Open("UI/MainScene/Page/SocialPage/TeamLeaveConfirmDialog", leave);
}

// Asked twice, because somebody who was sent away cannot come back soon.
void TeamInfoMainSceneView::ShowKickConfirmDialog(int64_t userId) {
  // The connection is checked before each dialog and again in Kick, since it can be lost while a
  // dialog is open.
  if (!NetworkUtils::IsThereConnection()) return ShowNoConnection();
  const pb::TeamMemberData* member = SocialService::Instance().FindMember(userId);
  // The member may be missing from the player's team data or have no nickname; both cases fall
  // back on a general wording.
  const std::string name =
      member && !member->nickname().empty() ? member->nickname() : FastLocalize::Get("this_player");
  const Callback<> kick{this, [this, userId] { Kick(userId); }};
  // Runs after this method has returned, so the name and the next step are held as copies.
  const Callback<> warn{this, [name, kick] {
    if (!NetworkUtils::IsThereConnection()) return ShowNoConnection();
    TeamQuestionDialog::Open("UI/MainScene/Page/SocialPage/TeamKickWarningDialog", kick, name);
  }};
  TeamQuestionDialog::Open("UI/MainScene/Page/SocialPage/TeamKickConfirmDialog", warn, name);
}
void TeamInfoMainSceneView::Kick(int64_t userId) {
  if (!NetworkUtils::IsThereConnection()) return ShowNoConnection();
  // Blocks the screen until OnKicked, so that no second kick can be started from it meanwhile.
  SetBusy(true);
  SocialService::Instance().KickFromTeam(userId, {this, [this](int status, int64_t id) { OnKicked(status, id); }});
}
void TeamInfoMainSceneView::OnKicked(int status, int64_t userId) {
  // A refusal only releases the screen. After a success it stays blocked until OnTeamDataReceive
  // gets the new member list, because the row of the removed member is still on display.
  if (status != SocialService::ResultSuccess) return SetBusy(false);
  const pb::TeamMetaData& team = _teamData.teammetadata();
  TeamAnalytics::SendTeamActionData(team.teamid(), "Kick", std::to_string(userId));
  LogManager::LogInfo(LogTag::Social, "User {0} have been kicked from the team {1}", userId, team.name());
  SocialService::Instance().GetTeamInfo(
      team.teamid(), {this, [this](int answer, const pb::TeamData& received) { OnTeamDataReceive(answer, received); }});
}
void TeamInfoMainSceneView::SetBusy(bool isBusy) {
  _loadingAnimation->Show(isBusy);
  // Covers the controls in the member rows as well, as it searches the whole tree below this
  // object.
  for (auto* interactable : Object().GetAllInTree<InteractableObject>()) interactable->SetBusy(isBusy);
}
}  // namespace game
