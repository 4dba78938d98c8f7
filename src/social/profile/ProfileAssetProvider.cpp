#include "social/profile/ProfileAssetProvider.h"

#include "engine/scene/Template.h"
#include "foundation/logging/LogManager.h"
#include "foundation/pools/PoolingServices.h"
#include "social/profile/ProfileAssetManagementService.h"
#include "social/profile/ProfileView.h"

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
  view.Object().SetLocalScale(2);
  return view;
}

std::shared_ptr<Sprite> ProfileAssetProvider::GetLocalAvatar(int avatarId) const {
  return ProfileAssetManagementService::Instance().Settings().TryGetAvatarSprite(avatarId);
}

PoolableObject& ProfileAssetProvider::GetFrame(int frameId) {
  constexpr int atOnce = 5;  // in a list of players
  Ref<PoolableObject>& frame = _frames[frameId];
  if (!frame) {
    const std::string name = ProfileAssetManagementService::Instance().Settings().GetFrameSpriteName(frameId);
    if (!name.empty()) frame = ApplicationPoolingService::Instance().InitializePool("Profile/Frames/" + name, atOnce);
  }
  if (frame) return Spawn(*frame);
  Assert(frameId != DefaultFrameId, "the first frame is missing");
  LogManager::LogError(LogTag::Profile, "Can't find frame with id {}, loading default frame", frameId);
  return GetFrame(DefaultFrameId);
}

void ProfileAssetProvider::LoadAvatar(int avatarId, Callback<const std::shared_ptr<Sprite>&> onLoaded) {
  if (const auto avatar = GetLocalAvatar(avatarId)) return onLoaded(avatar);
  ProfileAssetManagementService::Instance().Load<Sprite>(fmt::format("Avatar_{}", avatarId), std::move(onLoaded));
}
void ProfileAssetProvider::LoadBadge(int badgeId, Callback<PoolableObject&> onLoaded) {
  LoadBadge(badgeId, "small",
            {this, [onLoaded](const auto& badge) { onLoaded(*badge->Root->template Get<PoolableObject>()); }});
}
void ProfileAssetProvider::LoadMiddleBadge(int badgeId, Callback<const SceneObject&> onLoaded) {
  LoadBadge(badgeId, "medium", {this, [onLoaded](const auto& badge) { onLoaded(*badge->Root); }});
}
void ProfileAssetProvider::LoadBigBadge(int badgeId, Callback<const SceneObject&> onLoaded) {
  LoadBadge(badgeId, "big", {this, [onLoaded](const auto& badge) { onLoaded(*badge->Root); }});
}
void ProfileAssetProvider::LoadBadge(int badgeId, const char* size,
                                     Callback<const std::shared_ptr<Template>&> onLoaded) {
  if (badgeId < 1) return;
  ProfileAssetManagementService::Instance().Load<Template>(fmt::format("Badge_{}_{}", badgeId, size),
                                                           std::move(onLoaded));
}
}  // namespace game
