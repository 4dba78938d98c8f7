#pragma once
#include <map>
#include <memory>

#include "engine/drawing/Sprite.h"
#include "foundation/scopes/Service.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
class PoolableObject;
struct CollectionBadgeDictionary;
struct CollectionProfileRelatedConfig;
class ProfileView;

// Makes pictures of players: of the one who plays here, of others, and of bots.
//   auto& picture = ProfileAssetProvider::Instance().GetProfileViewWithoutBadge(look, *_pictureParent);
//   picture.SetSortingData({SortingLayer::UI, 3});
// A view is destroyed together with its parent.
class ProfileAssetProvider final : public Service<ProfileAssetProvider, ServiceScopeType::ApplicationScope> {
 public:
  ProfileView& GetProfileViewWithBadge(const ProfileViewModel& look, SceneObject& parent);
  ProfileView& GetProfileViewWithoutBadge(const ProfileViewModel& look, SceneObject& parent);
  // Twice as large, for a dialog that shows nothing else.
  ProfileView& GetBigProfileViewWithoutBadge(const ProfileViewModel& look, SceneObject& parent);

  // Null for unknown avatars, and for those that must be downloaded.
  std::shared_ptr<Sprite> GetLocalAvatar(int avatarId) const;
  // The default frame if `frameId` is unknown. The caller must give the frame back with Recycle.
  PoolableObject& GetFrame(int frameId);

  // These never call back if there is no such picture, or if it is still to be downloaded. Then OnDLCAssetsReady of
  // ProfileAssetManagementService tells when to ask again.
  void LoadAvatar(int avatarId, Callback<const std::shared_ptr<Sprite>&> onLoaded);
  // Gives the template, from which the caller spawns a badge of his own. Ids below 1 mean no badge.
  void LoadBadge(int badgeId, Callback<PoolableObject&> onLoaded);
  // The larger badges: for a list of them, and for a dialog that shows a single one.
  void LoadMiddleBadge(int badgeId, Callback<const SceneObject&> onLoaded);
  void LoadBigBadge(int badgeId, Callback<const SceneObject&> onLoaded);
  // What the badges of one card collection share: what is seen behind them, what marks the chosen one, and the ribbon
  // for the collection's name.
  void LoadBadgeFrame(const std::string& collectionKey, Callback<const SceneObject&> onLoaded);
  void LoadBadgeOutline(const std::string& collectionKey, Callback<const SceneObject&> onLoaded);
  void LoadCollectionProfileRelatedTitle(const std::string& collectionKey, bool isElite,
                                         Callback<const SceneObject&> onLoaded);
  // Which badges belong to which collection.
  void LoadCollectionBadgeDictionary(Callback<const std::shared_ptr<CollectionBadgeDictionary>&> onLoaded);
  void LoadCollectionProfileRelatedConfig(Callback<const std::shared_ptr<CollectionProfileRelatedConfig>&> onLoaded);
  // Puts a copy of such a part into a dialog, also into an open one, `order` above the dialog's background.
  static SceneObject& PlaceInDialog(const SceneObject& original, SceneObject& parent, int order = 0);

 private:
  void LoadPart(const std::string& address, Callback<const SceneObject&> onLoaded);

  std::map<int, Ref<PoolableObject>> _frames;  // the templates, by their ids
};
}  // namespace game
