#include "social/profile/ProfileBadgePreviewDialog.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(ProfileBadgePreviewDialog);

void ProfileBadgePreviewDialog::Open(int badgeId) {
  auto& dialog =
      DialogService::Instance().CreateDialog<ProfileBadgePreviewDialog>("Dialogs/Profile/ProfileBadgePreviewDialog");
  dialog.Initialize(badgeId);
  constexpr bool animate = true, overlay = true;
  dialog.Show(animate, overlay, {.Alpha = 0.92f});
}

void ProfileBadgePreviewDialog::Initialize(int badgeId) {
  // PENDING(assets): the names of the badge and its collection from "CollectionProfileRelatedConfig" of the group
  ProfileAssetProvider::Instance().LoadBigBadge(
      badgeId, {this, [this](SceneObject& badge) { badge.SetParent(_badgeContainer.Get(), false); }});
  const bool isWorn = ProfileService::Instance().PlayerProfileViewModel().BadgeId == badgeId;
  const auto wear = [this](int badge) {
    ProfileService::Instance().SetBadge(badge, false, false);
    Close();
  };
  _equipButton->Object().SetActive(!isWorn);
  _equipButton->AssignAction({this, [wear, badgeId] { wear(badgeId); }});
  _unequipButton->Object().SetActive(isWorn);
  _unequipButton->AssignAction({this, [wear] { wear(0); }});
  _closeButton->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
