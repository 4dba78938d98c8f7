#include "social/profile/ProfileEntries.h"

#include "collection/dialogs/CollectionPageBadgeDialog.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/data/CollectionProfileRelatedConfig.h"
#include "foundation/texts/FastLocalize.h"
#include "player/InventoryService.h"
#include "social/profile/ProfileAssetManagementService.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileBadgePreviewDialog.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileView.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
COMPONENT(AvatarEntry);
COMPONENT(FrameEntry);
COMPONENT(BadgeEntry);

static const ProfileViewModel& Look() {
  return ProfileService::Instance().PlayerProfileViewModel();
}

void ProfileEntry::Initialize(int id, InteractableObject& list) {
  _id = id;
  _entryButton->SetTargetMask(&list);
  _entryButton->AssignAction({this, [this] { OnTap(); }});
}

void AvatarEntry::UpdateView() {
  _selectionContainer->SetActive(Look().AvatarId == Id());
}
void AvatarEntry::OnTap() {
  if (Look().AvatarId != Id()) ProfileService::Instance().SetAvatar(Id(), false);
}

void FrameEntry::SetFrame(const FrameDatum& frame) {
  _unlockLevel = frame.UnlockLevel;
  _unlockLevelText->SetText(_unlockLevel >= 1 ? FastLocalize::Get("level") + " " + std::to_string(_unlockLevel) : "");
  const ProfileViewModel inThisFrame{Look().AvatarId, Id()};
  _profileView = &ProfileAssetProvider::Instance().GetProfileViewWithoutBadge(inThisFrame, *_relativeContainer);
  _profileView->SetSortingData({SortingLayer::Dialog, 5});
  _profileView->SetMaskInteraction(MaskInteraction::VisibleInsideMask);
}
bool FrameEntry::IsLocked() const {
  return InventoryService::Instance().CurrentLevel() < _unlockLevel;
}
void FrameEntry::ReadNews() {
  _isNew = ProfileService::Instance().ShouldShowNewBadgeForFrameEntry({Id(), _unlockLevel});
}
void FrameEntry::UpdateView() {
  const bool isWorn = Look().FrameId == Id();
  _profileView->Show({Look().AvatarId, Id()});
  _lockContainer->SetActive(IsLocked());
  _selectionContainer->SetActive(isWorn && !IsLocked());
  _newBadgeContainer->SetActive(_isNew && !isWorn && !IsLocked());
}
void FrameEntry::OnTap() {
  if (IsLocked()) {
    ShakeLock();
    return ShowTooltip();
  }
  _isNew = false;
  if (Look().FrameId != Id()) ProfileService::Instance().SetFrame(Id(), false, {}, false);
}

void FrameEntry::ShakeLock() {
  _lockShake.Complete();
  SceneObject& lock = *_lockContainer;
  const float scale = lock.LocalScale().x;
  const auto turn = [&lock](float degrees, float seconds) {
    return Tween::TurnLocalTo(lock, FromEuler({0, 0, degrees}), seconds);
  };
  _lockShake = Sequence::Create(this)
                   .Append(turn(15, 0.035f))
                   .Join(Tween::ScaleTo(lock, scale * 0.93f, 0.035f))
                   .Append(turn(-15, 0.07f))
                   .Append(turn(15, 0.07f))
                   .Append(turn(-15, 0.07f))
                   .Append(turn(0, 0.035f))
                   .Join(Tween::ScaleTo(lock, scale, 0.035f));
}
void FrameEntry::ShowTooltip() {
  // The arrow stands over the frame, and the balloon as far inside the dialog as it can.
  static constexpr std::pair<TooltipArrowAnchorType, float> arrows[] = {
      {TooltipArrowAnchorType::Right, -1}, {TooltipArrowAnchorType::Left, 1}, {TooltipArrowAnchorType::Center, 0}};
  const auto& [anchor, position] = arrows[Id() % 3];
  auto& tooltip = TooltipUtils::InitializeAutoSizableTextTooltip(
      {.SourceInteractable = _entryButton.Get(),
       .Parent = &Object(),
       .TargetPoint = _entryButton->Object().Position(),
       .DefaultDirection = Direction::Up,
       .Reposition = GenericTooltipRepositionUtils::CalculateTooltipReposition(Direction::Up),
       .ArrowPositionAnchor = anchor,
       .ArrowPosition = position,
       .ArrowPointOffset = {0, 0.5f}},
      FastLocalize::Get("profile_tooltip", _unlockLevel),
      {.Size = {6, 1.56f}, .Padding = {0.45f, 0.26f}, .MaxFontSize = 4.45f});
  tooltip.SetSorting(SortingLayer::Dialog, 750);
  tooltip.Show(true);
}

void BadgeEntry::SetBadge(bool isLocked) {
  _isLocked = isLocked;
  _assetsReady =
      ProfileAssetManagementService::Instance().OnDLCAssetsReady.Subscribe({this, [this] { LoadPictures(); }});
  LoadPictures();
}
// Pictures that are not downloaded yet are loaded when OnDLCAssetsReady fires.
void BadgeEntry::LoadPictures() {
  const auto into = [this](const Ref<SceneObject>& parent, int order) {
    return Callback<const SceneObject&>(this, [this, parent, order](const SceneObject& original) {
      _assetsReady.End();
      for (Renderer* renderer : ProfileAssetProvider::PlaceInDialog(original, *parent, order).GetAllInTree<Renderer>())
        renderer->SetMaskInteraction(MaskInteraction::VisibleInsideMask);
    });
  };
  const auto showCollection = [this, into](const std::shared_ptr<CollectionProfileRelatedConfig>& config) {
    const auto* collection = config->GetConfigFromBadgeId(Id());
    if (!collection) return;
    auto& assets = ProfileAssetProvider::Instance();
    assets.LoadBadgeFrame(collection->CollectionKey, into(_badgeContainer, 4));
    assets.LoadBadgeOutline(collection->CollectionKey, into(_selectionContainer, 10));
  };
  ProfileAssetProvider::Instance().LoadMiddleBadge(Id(), into(_badgeContainer, 5));
  ProfileAssetProvider::Instance().LoadCollectionProfileRelatedConfig({this, showCollection});
}
void BadgeEntry::ReadNews() {
  _isNew = ProfileService::Instance().IsBadgeNewlyUnlocked(Id());
}
void BadgeEntry::UpdateView() {
  _lockContainer->SetActive(_isLocked);
  _selectionContainer->SetActive(!_isLocked && Look().BadgeId == Id());
  _newBadgeIndicator->SetActive(_isNew);
}
void BadgeEntry::OnTap() {
  _isNew = false;
  UpdateView();
  _isLocked ? CollectionPageBadgeDialog::Open() : ProfileBadgePreviewDialog::Open(Id());
}
}  // namespace game
