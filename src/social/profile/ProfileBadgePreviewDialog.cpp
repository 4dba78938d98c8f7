#include "social/profile/ProfileBadgePreviewDialog.h"

#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/data/CollectionProfileRelatedConfig.h"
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
  auto& assets = ProfileAssetProvider::Instance();
  assets.LoadBigBadge(badgeId, {this, [this](const SceneObject& badge) {
    ProfileAssetProvider::PlaceInDialog(badge, *_badgeContainer);
  }});
  assets.LoadCollectionProfileRelatedConfig(
      {this, [this, badgeId](const auto& config) { ShowCollection(*config, badgeId); }});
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

void ProfileBadgePreviewDialog::ShowCollection(const CollectionProfileRelatedConfig& config, int badgeId) {
  using enum CollectionLocalizationKey;
  const auto* collection = config.GetConfigFromBadgeId(badgeId);
  if (!collection) return;
  const bool isSecond = badgeId == collection->SecondBadgeId;
  const bool isElite = isSecond && CollectionService::IsEligibleForEliteRound(collection->CollectionKey);
  _backgroundDefault->SetActive(!isElite);
  _backgroundElite->SetActive(isElite);
  _badgeNameText->SetColour(isElite ? _eliteColor : _defaultColor);
  _badgeNameText->SetText(collection->GetLocalizedText(isSecond ? BadgeNameSecondStage : BadgeName));
  const auto showTitle = [this, name = collection->GetLocalizedText(isElite ? CollectionNameGold : CollectionNameFull)](
                             const SceneObject& original) {
    ProfileAssetProvider::PlaceInDialog(original, *_titleContainer).GetInTree<TextRenderer>()->SetText(name);
  };
  ProfileAssetProvider::Instance().LoadCollectionProfileRelatedTitle(collection->CollectionKey, isElite,
                                                                     {this, showTitle});
}
}  // namespace game
