/*
 * Fills the pooled rows of two lists, the members of a team and the teams that can be joined.
 * Initialize writes a data object into a row and OnRecycle takes off what must not carry over to
 * the next one, above all the report bubble on the name. A member row shows the player's own live
 * profile or a look built from the member's ids. A team row leads to SocialPage, which shows the
 * chosen team.
 */
#include "social/teams/TeamRows.h"

#include "engine/physics/Collider.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/EmojiUtils.h"
#include "foundation/texts/GlyphTextUtils.h"
#include "mainscene/leaderboard/LeaderboardEntryViews.h"
#include "player/PremiumPass.h"
#include "player/UserService.h"
#include "social/chat/blocking/BlockableText.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileRandomUtil.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileView.h"
#include "social/teams/SocialPage.h"
#include "social/teams/SocialService.h"
#include "social/teams/TeamBadgeView.h"
#include "social/teams/TeamDataUtils.h"
#include "ui/GoldenTextHelper.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TeamMemberEntryView);
COMPONENT(TeamSearchEntryView);

void TeamMemberEntryView::Initialize(const std::shared_ptr<TeamMemberEntryData>& data) {
  const pb::TeamMemberData& member = data->MemberData;
  const bool isPlayer = member.userid() == UserService::Instance().UserId();
  _rank->Show(data->Rank, false);
  GlyphTextUtils::FitTextToWidth(*_nickname, member.nickname());
  GoldenTextHelper::HandleShiny(*_nickname, PremiumPass::HasGoldenName(member.userid(), member.activepassid()));
  _helpAmount->SetText(std::to_string(member.helps()));
  _level->SetText(std::to_string(member.level()));
  _leaderContainer->SetActive(TeamDataUtils::IsLeader(member));
  ShowPicture(member, isPlayer);
  // The player's own row gets no bubble, so he can neither report nor kick himself from here.
  if (!isPlayer) MakeReportable(*data);
}
void TeamMemberEntryView::ShowPicture(const pb::TeamMemberData& member, bool isPlayer) {
  auto& own = ProfileService::Instance();
  const ProfileViewModel look =
      isPlayer ? own.PlayerProfileViewModel()
               : ProfileRandomUtil::LookOf(member.userid(), member.avatarid(), member.frameid(), member.badgeid());
  // A row that comes back from the pool already has its picture and is only given a new look. The
  // first use of a row creates it.
  if (_profileView)
    _profileView->Show(look);
  else
    _profileView = &ProfileAssetProvider::Instance().GetProfileViewWithBadge(look, _profileContainer->Object());
  // Repeated for a reused picture too, since the layer, order and mask are read from the container
  // afresh.
  _profileView->SetSortingData({_profileContainer->Layer(), _profileContainer->Order()});
  _profileView->SetMaskInteraction(_profileContainer->MaskInteraction());
  // The player can change his profile while the list is open, and his row then follows. Other
  // members keep the look they were received with.
  if (isPlayer)
    _profileChanged =
        own.OnModelChange.Subscribe({this, [this](const ProfileViewModel& changed) { _profileView->Show(changed); }});
}
void TeamMemberEntryView::MakeReportable(const TeamMemberEntryData& data) {
  const int64_t id = data.MemberData.userid();
  ReportableText::Rules rules{.ReportType = UserGeneratedContentReportType::Nick,
                              .GetIdentifier = [id] { return ReportableContentIdentifier::OfUser(id); }};
  // An empty OnKick means that the player does not lead the team, and the button is left out. The
  // id and the callback are copied into the lambda because `data` is just a reference for the
  // length of this call.
  if (data.OnKick) rules.SideButtons.push_back({"kick", {this, [id, onKick = data.OnKick] { onKick(id); }}});
  BlockableText::Make(*_nickname, id, data.MemberData.nickname(), rules);
  // A tap anywhere on the row opens the bubble.
  auto& area = *_nickname->Object().Get<BoxCollider>();
  area.SetSize(Vec3(Frame().Size(), 0));
  // The collider belongs to the nickname, so its centre is moved back to the origin of the row: a
  // nickname at (1.5, 0.2) gives a centre of (-1.5, -0.2). This needs the nickname to be a direct
  // child of the row, without a scale of its own.
  area.SetCenter(-_nickname->Object().LocalPosition());
}
void TeamMemberEntryView::OnRecycle() {
  ReportableText::Remove(*_nickname);
  // Without this, a row reused for another member would switch to the player's picture at his next
  // profile change.
  _profileChanged.End();
  PoolableScrollEntryView::OnRecycle();
}

void TeamSearchEntryView::Initialize(const std::shared_ptr<TeamSearchEntryData>& data) {
  const pb::TeamMetaData& team = data->TeamMetaData;
  _teamName->SetText(team.name());
  _description->SetText(EmojiUtils::ParseEmojis(team.teamtext()));
  _memberCount->SetText(SocialService::MemberCount(team.count()));
  _badge->SetBadge(team.badgeid());
  // Holds the shared data, so the team and its channel stay alive for as long as a button keeps
  // the callback. The join button and the bubble's button share it and do the same: they show the
  // team and do not join it yet.
  const Callback<> showTeam{this, [data] {
    auto& page = *SocialPage::Find();
    page.ShowTeam(data->TeamMetaData);
    page.SetFoundIn(data->TriggerChannel);
  }};
  _joinButton->AssignAction(showTeam);
  ReportableText::Make(*_teamName,
                       {.ReportType = UserGeneratedContentReportType::TeamName,
                        .GetIdentifier = [id = team.teamid()] { return ReportableContentIdentifier::OfTeam(id); },
                        .SideButtons = {{"view_team", showTeam}}})
      .SetPreciseColliderSize();
}
void TeamSearchEntryView::OnRecycle() {
  ReportableText::Remove(*_teamName);
  PoolableScrollEntryView::OnRecycle();
}
}  // namespace game
