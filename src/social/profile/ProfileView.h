#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "foundation/visuals/SortingData.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
class PoolableObject;

// The picture of a player: his avatar in its frame, usually with his badge. ProfileAssetProvider makes them.
class ProfileView final : public Component {
 public:
  void Initialize(const ProfileViewModel& look, bool hasBadge);
  // Shows another look. A view of the player on this device must follow ProfileService::OnModelChange.
  void Show(const ProfileViewModel& look);
  bool IsSameModel(const ProfileViewModel& look) const { return _look == look; }

  // Draws the avatar with this layer and order, and the other parts up to four orders above it.
  void SetSortingData(SortingData sorting);
  // For pictures in lists.
  void SetMaskInteraction(MaskInteraction interaction);
  void FlipAvatar(bool flip) { _avatarRenderer->SetFlipX(flip); }
  // Where the badge stands, as the target of one that flies there.
  SceneObject& BadgeParent() const { return *_badgeParent; }

  void Destroyed() override;

 private:
  void LoadAvatar();
  void LoadBadge();
  // Replaces a part by another one, or by nothing. The new part is drawn like the rest of the view.
  void Replace(Ref<PoolableObject>& part, PoolableObject* with, SceneObject& parent);

  ProfileViewModel _look;
  bool _hasBadge = false;
  Ref<PoolableObject> _frame, _badge;
  Subscription _assetsReady;

  Ref<SceneObject> _frameParent, _badgeParent, _loadingView;
  Ref<SpriteRenderer> _avatarRenderer;
  FIELDS(Component, _frameParent, _avatarRenderer, _badgeParent, _loadingView)
};
}  // namespace game
