#include "social/profile/ProfileBadgePreviewDialog.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/data/CollectionProfileRelatedConfig.h"
#include "foundation/visuals/SortingExtensions.h"
#include "social/profile/ProfileAssetManagementService.h"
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
  ProfileAssetProvider::Instance().LoadBigBadge(
      badgeId, {this, [this](const SceneObject& original) {
                  SceneObject& badge = Instantiate(original, _badgeContainer.Get());
                  SortingExtensions::SetSortingLayer(badge, SortingLayer::Dialog);
                  // It may come when the dialog is open.
                  SortingExtensions::AddSortingOffset(badge, GetDialogSortingOrderOffset());
                }});
  const auto showName = [this, badgeId](const std::shared_ptr<CollectionProfileRelatedConfig>& config) {
    using enum CollectionLocalizationKey;
    if (const auto* collection = config->GetConfigFromBadgeId(badgeId))
      _badgeNameText->SetText(
          collection->GetLocalizedText(badgeId == collection->SecondBadgeId ? BadgeNameSecondStage : BadgeName));
  };
  // PENDING(collection): the title of the collection, and the elite look for its second badge
  ProfileAssetManagementService::Instance().Load<CollectionProfileRelatedConfig>("CollectionProfileRelatedConfig",
                                                                                 {this, showName});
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
