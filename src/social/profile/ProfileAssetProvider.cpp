/*
 * Builds profile views and fetches the pictures they are made of. Frames come from pools that are
 * created on first demand, avatars from the local settings or else from the download, and badges
 * and collection parts from the download alone. Downloaded pictures pass through
 * ProfileAssetManagementService, and PlaceInDialog sorts a copy of such a part into the drawing
 * order of its dialog.
 */
#include "social/profile/ProfileAssetProvider.h"

#include "engine/scene/Template.h"
#include "foundation/data/CollectionBadgeDictionary.h"
#include "foundation/data/CollectionProfileRelatedConfig.h"
#include "foundation/logging/LogManager.h"
#include "foundation/pools/PoolingServices.h"
#include "foundation/visuals/SortingExtensions.h"
#include "social/profile/ProfileAssetManagementService.h"
#include "social/profile/ProfileView.h"
#include "ui/dialogs/DialogService.h"

namespace game {
static ProfileView& Make(const ProfileViewModel& look, SceneObject& parent, bool hasBadge) {
  auto& view = Instantiate<ProfileView>("Profile/ProfileView", &parent);
  view.Initialize(look, hasBadge);
  return view;
}

ProfileView& ProfileAssetProvider::GetProfileViewWithBadge(const ProfileViewModel& look, SceneObject& parent) {
  return Make(look, parent, true);
}
ProfileView& ProfileAssetProvider::GetProfileViewWithoutBadge(const ProfileViewModel& look, SceneObject& parent) {
  return Make(look, parent, false);
}
ProfileView& ProfileAssetProvider::GetBigProfileViewWithoutBadge(const ProfileViewModel& look, SceneObject& parent) {
  ProfileView& view = Make(look, parent, false);
  // Scales the view's own object, so that everything under it grows along.
  view.Object().SetLocalScale(2);
  return view;
}

std::shared_ptr<Sprite> ProfileAssetProvider::GetLocalAvatar(int avatarId) const {
  return ProfileAssetManagementService::Instance().Settings().TryGetAvatarSprite(avatarId);
}

PoolableObject& ProfileAssetProvider::GetFrame(int frameId) {
  constexpr int atOnce = 5;  // in a list of players
  // This is a reference into the map, so what is assigned below is kept for the next call and each
  // frame sets up its pool once. An unknown id leaves an empty entry and is looked up again every
  // time.
  Ref<PoolableObject>& frame = _frames[frameId];
  if (!frame) {
    const std::string name = ProfileAssetManagementService::Instance().Settings().GetFrameSpriteName(frameId);
    if (!name.empty()) frame = ApplicationPoolingService::Instance().InitializePool("Profile/Frames/" + name, atOnce);
  }
  if (frame) return Spawn(*frame);
  // The fallback below calls this method with DefaultFrameId. If that frame were missing too, the
  // calls would never end, so the assertion has to come before it.
  Assert(frameId != DefaultFrameId, "the first frame is missing");
  LogManager::LogWarning(LogTag::Profile, "Can't find frame with id {}, loading default frame", frameId);
  return GetFrame(DefaultFrameId);
}

void ProfileAssetProvider::LoadAvatar(int avatarId, Callback<const std::shared_ptr<Sprite>&> onLoaded) {
  // A local avatar is handed over before this method returns, a downloaded one possibly later.
  // Callers must be ready for both.
  if (const auto avatar = GetLocalAvatar(avatarId)) return onLoaded(avatar);
  ProfileAssetManagementService::Instance().Load<Sprite>(fmt::format("Avatar_{}", avatarId), std::move(onLoaded));
}
void ProfileAssetProvider::LoadBadge(int badgeId, Callback<PoolableObject&> onLoaded) {
  if (badgeId < 1) return;
  // The root of a small badge has to carry a PoolableObject. The larger badges do not need one, as
  // they are handed on as plain scene objects.
  LoadPart(fmt::format("Badge_{}_small", badgeId),
           {this, [onLoaded](const SceneObject& badge) { onLoaded(*badge.Get<PoolableObject>()); }});
}
void ProfileAssetProvider::LoadMiddleBadge(int badgeId, Callback<const SceneObject&> onLoaded) {
  LoadPart(fmt::format("Badge_{}_medium", badgeId), std::move(onLoaded));
}
void ProfileAssetProvider::LoadBigBadge(int badgeId, Callback<const SceneObject&> onLoaded) {
  LoadPart(fmt::format("Badge_{}_big", badgeId), std::move(onLoaded));
}
void ProfileAssetProvider::LoadBadgeFrame(const std::string& collectionKey, Callback<const SceneObject&> onLoaded) {
  LoadPart("Badge_frame_" + collectionKey, std::move(onLoaded));
}
void ProfileAssetProvider::LoadBadgeOutline(const std::string& collectionKey, Callback<const SceneObject&> onLoaded) {
  LoadPart("Badge_outline_" + collectionKey, std::move(onLoaded));
}
void ProfileAssetProvider::LoadCollectionProfileRelatedTitle(const std::string& collectionKey, bool isElite,
                                                             Callback<const SceneObject&> onLoaded) {
  // Elite titles are assets of their own: the key "spring" leads to
  // CollectionProfileRelatedTitle_Elite_spring or to CollectionProfileRelatedTitle_spring.
  LoadPart((isElite ? "CollectionProfileRelatedTitle_Elite_" : "CollectionProfileRelatedTitle_") + collectionKey,
           std::move(onLoaded));
}
void ProfileAssetProvider::LoadCollectionBadgeDictionary(
    Callback<const std::shared_ptr<CollectionBadgeDictionary>&> onLoaded) {
  ProfileAssetManagementService::Instance().Load<CollectionBadgeDictionary>("CollectionBadgeDictionary",
                                                                            std::move(onLoaded));
}
void ProfileAssetProvider::LoadCollectionProfileRelatedConfig(
    Callback<const std::shared_ptr<CollectionProfileRelatedConfig>&> onLoaded) {
  ProfileAssetManagementService::Instance().Load<CollectionProfileRelatedConfig>("CollectionProfileRelatedConfig",
                                                                                 std::move(onLoaded));
}
// All badges, badge frames, outlines and titles come through here, and the address must match the
// name of the asset exactly. The callback gets the root of the template itself and not a copy, so
// a caller who wants to show it has to make his own.
void ProfileAssetProvider::LoadPart(const std::string& address, Callback<const SceneObject&> onLoaded) {
  ProfileAssetManagementService::Instance().Load<Template>(
      address, {this, [onLoaded](const std::shared_ptr<Template>& part) { onLoaded(*part->Root); }});
}

SceneObject& ProfileAssetProvider::PlaceInDialog(const SceneObject& original, SceneObject& parent, int order) {
  SceneObject& part = Instantiate(original, &parent);
  const auto* dialog = parent.GetInParents<DialogBase>();
  SortingExtensions::SetSortingLayer(part, SortingLayer::Dialog);
  // Each step in the order of dialogs is worth DialogMaxRendererCount. If that were 100, a part
  // with order 3 in a dialog of order 2 would be raised by 203. The offset is added to what the
  // renderers already have, so they keep their sequence among themselves. Outside a dialog only
  // `order` counts.
  SortingExtensions::AddSortingOffset(
      part, order + (dialog ? dialog->DialogSortingOrder() * DialogService::DialogMaxRendererCount : 0));
  return part;
}
}  // namespace game
