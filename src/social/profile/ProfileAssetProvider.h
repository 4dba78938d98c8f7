#pragma once
#include <map>
#include <memory>

#include "engine/drawing/Sprite.h"
#include "foundation/scopes/Service.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
class PoolableObject;
struct CollectionProfileRelatedConfig;
class ProfileView;

// Draws players: the one who plays here, others, and bots.
//   auto& picture = ProfileAssetProvider::Instance().GetProfileViewWithoutBadge(look, *_pictureParent);
//   picture.SetSortingData({SortingLayer::UI, 3});
// A view goes with the object below which it stands.
class ProfileAssetProvider final : public Service<ProfileAssetProvider, ServiceScopeType::ApplicationScope> {
 public:
  ProfileView& GetProfileViewWithBadge(const ProfileViewModel& look, SceneObject& parent);
  ProfileView& GetProfileViewWithoutBadge(const ProfileViewModel& look, SceneObject& parent);
  // Twice as large, for a dialog that shows nothing else.
  ProfileView& GetBigProfileViewWithoutBadge(const ProfileViewModel& look, SceneObject& parent);

  // Null for avatars that must be downloaded, and for those that nobody knows.
  std::shared_ptr<Sprite> GetLocalAvatar(int avatarId) const;
  // The first frame where there is no such one. Whoever is done with it calls Recycle.
  PoolableObject& GetFrame(int frameId);

  // These call back at once with what is there, later with what is still to be downloaded, and never where there is no
  // such picture.
  void LoadAvatar(int avatarId, Callback<const std::shared_ptr<Sprite>&> onLoaded);
  // The template, from which the caller spawns his own, as frames are. There is none below 1.
  void LoadBadge(int badgeId, Callback<PoolableObject&> onLoaded);
  // The same for a list of badges, and for a dialog that shows one.
  void LoadMiddleBadge(int badgeId, Callback<const SceneObject&> onLoaded);
  void LoadBigBadge(int badgeId, Callback<const SceneObject&> onLoaded);
  // What the badges of one card collection share: what is seen behind them, what marks the chosen one, and the ribbon
  // for the collection's name.
  void LoadBadgeFrame(const std::string& collectionKey, Callback<const SceneObject&> onLoaded);
  void LoadBadgeOutline(const std::string& collectionKey, Callback<const SceneObject&> onLoaded);
  void LoadCollectionProfileRelatedTitle(const std::string& collectionKey, bool isElite,
                                         Callback<const SceneObject&> onLoaded);
  void LoadCollectionProfileRelatedConfig(Callback<const std::shared_ptr<CollectionProfileRelatedConfig>&> onLoaded);
  // Puts a copy of such a part into a dialog, which may be open by now, that much above the dialog's ground.
  static SceneObject& PlaceInDialog(const SceneObject& original, SceneObject& parent, int order = 0);

 private:
  void LoadPart(const std::string& address, Callback<const SceneObject&> onLoaded);

  std::map<int, Ref<PoolableObject>> _frames;  // the templates, by their ids
};
}  // namespace game
