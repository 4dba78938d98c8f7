/*
 * Fills a preview of the player from the services: a copy of his look with the given badge goes to
 * the asset provider, which puts the picture into the container, and the texts are read once per
 * call of Initialize.
 */
#include "social/profile/ProfilePreviewEntry.h"

#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileView.h"
#include "social/teams/SocialService.h"

namespace game {
void ProfilePreviewEntry::Initialize(int badgeId) {
  constexpr int pictureOrder = 30;
  ProfileViewModel look = ProfileService::Instance().PlayerProfileViewModel();
  // Only the copy gets the badge, so the look that the profile service holds stays as it is.
  look.BadgeId = badgeId;
  ProfileAssetProvider::Instance()
      .GetProfileViewWithBadge(look, *_profileViewContainer)
      .SetSortingData({SortingLayer::Dialog, pictureOrder});
  _nicknameText->SetText(PlayerName());
  _levelText->SetText(FastLocalize::Get("level") + " " + std::to_string(InventoryService::Instance().CurrentLevel()));
  _teamNameText->SetText(SocialService::Instance().TeamName());
}
std::string ProfilePreviewEntry::PlayerName() {
  const auto& user = UserService::Instance();
  return user.UserId() == 0 ? user.GetNicknameWithPlaceholder() : user.NameInList(user.UserId(), "");
}
}  // namespace game
