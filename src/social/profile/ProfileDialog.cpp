#include "social/profile/ProfileDialog.h"

#include <teamData.pb.h>

#include "backend/GameBackendService.h"
#include "database/dao/ProfileDao.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/GlyphTextUtils.h"
#include "player/InventoryService.h"
#include "player/PremiumPass.h"
#include "player/UserService.h"
#include "social/nickname/ChangeNicknameDialog.h"
#include "social/profile/ProfileAnalytics.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfilePreviewEntry.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileTabs.h"
#include "social/profile/ProfileView.h"
#include "social/teams/SocialService.h"
#include "social/teams/TeamBadgeView.h"
#include "ui/GoldenTextHelper.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(ProfileDialog);

void ProfileDialog::Initialize(bool fromTutorial) {
  _fromTutorial = fromTutorial;
  ShowHeader();
  for (const auto type : {ProfileTabType::Avatar, ProfileTabType::Frame, ProfileTabType::Badge})
    TabOf(type).Initialize({this, [this, type] { SetActiveTab(type); }});
  SetActiveTab(InitialTab());
  _closeButton->AssignAction({this, [this] { Close(); }});
  _nicknameChangeButton->AssignAction({this, [this] { ChangeNickname(); }});
  _lookBefore = ProfileService::Instance().PlayerProfileViewModel();
  GameAnalytics::SendProfileShownEvt(_fromTutorial, _activeTab);
}

void ProfileDialog::ShowHeader() {
  auto& profile = ProfileService::Instance();
  const auto& look = profile.PlayerProfileViewModel();
  auto& view = ProfileAssetProvider::Instance().GetProfileViewWithBadge(look, *_profileViewContainer);
  view.SetSortingData({SortingLayer::Dialog, 30});
  _modelChanged =
      profile.OnModelChange.Subscribe({&view, [&view](const ProfileViewModel& changed) { view.Show(changed); }});
  ShowNickname();
  GoldenTextHelper::HandleShiny(*_nicknameText, PremiumPass::IsActive());
  _levelText->SetText(FastLocalize::Get("level") + " " + std::to_string(InventoryService::Instance().CurrentLevel()));
  ShowTeam();
  _teamChanged = SocialService::Instance().OnTeamDataChanged.Subscribe({this, [this] { ShowTeam(); }});
}
void ProfileDialog::ShowNickname() {
  GlyphTextUtils::FitTextToWidth(*_nicknameText, ProfilePreviewEntry::PlayerName());
}

void ProfileDialog::ShowTeam() {
  constexpr float besideTheBadge = 2.35f, alone = 1.55f;
  const auto& social = SocialService::Instance();
  const pb::TeamData* team = social.Team();
  GlyphTextUtils::FitTextToWidth(*_teamText, social.TeamId() == 0 ? FastLocalize::Get("no_team") : social.TeamName());
  SceneObject& text = _teamText->Object();
  text.SetLocalPosition({team ? besideTheBadge : alone, text.LocalPosition().y, 0});
  _teamBadge->Object().SetActive(team);
  if (team) _teamBadge->SetBadge(team->teammetadata().badgeid());
  _teamLoading->Show(!team && social.TeamId() != 0);
}

void ProfileDialog::ChangeNickname() {
  if (UserService::Instance().HasNickname() && GameBackendService::IsThereServer())
    ChangeNicknameDialog::Open("ProfileEdit", {this, [this] { ShowNickname(); }}, {}, {}, true);
  else
    Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
}

// The tab with something that the player has not seen yet, or else the avatars.
ProfileTabType ProfileDialog::InitialTab() const {
  const auto& profile = ProfileService::Instance();
  if (_fromTutorial) return ProfileTabType::Frame;
  if (const auto tab = profile.GetLastNotEquippedProfileTabToOpen(); tab != ProfileTabType::None) return tab;
  if (const auto tab = profile.GetLastEquippedProfileTabToOpen(); tab != ProfileTabType::None) return tab;
  if (profile.ShouldShowBadgeIndicator()) return ProfileTabType::Badge;
  return profile.HasUnseenFrame() ? ProfileTabType::Frame : ProfileTabType::Avatar;
}

ProfileTabBase& ProfileDialog::TabOf(ProfileTabType type) const {
  return *_tabs.at(size_t(type) - 1);
}
void ProfileDialog::SetActiveTab(ProfileTabType type) {
  if (type == _activeTab) return;
  if (_activeTab != ProfileTabType::None) TabOf(_activeTab).UpdateView(false);
  _activeTab = type;
  TabOf(type).UpdateView(true);
  auto& profile = ProfileService::Instance();
  if (type == ProfileTabType::Frame) profile.OnFrameTabShown(_fromTutorial);
  if (type == ProfileTabType::Badge) profile.OnBadgeTabShown();
}

void ProfileDialog::Close(bool animate) {
  auto& profile = ProfileService::Instance();
  // An unchanged look is not sent, because it may be older than what the player has chosen on another phone.
  if (ProfileDao::Instance().ProfileDataSyncNeeded())
    profile.SendSetProfileDataCommand(profile.PlayerProfileViewModel());
  DialogBase::Close(animate);
  GameAnalytics::SendProfileCloseEvt(_lookBefore, profile.PlayerProfileViewModel());
}
}  // namespace game
