#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "foundation/visuals/SortingData.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
class PoolableObject;

// The picture of a player: his avatar in its frame, and mostly his badge. ProfileAssetProvider makes them.
class ProfileView final : public Component {
 public:
  void Initialize(const ProfileViewModel& look, bool hasBadge);
  // The player has changed. Whoever shows the one who plays here follows ProfileService::OnModelChange.
  void Show(const ProfileViewModel& look);
  bool IsSameModel(const ProfileViewModel& look) const { return _look == look; }

  // Puts the avatar there, and the other parts up to four orders above it.
  void SetSortingData(SortingData sorting);
  // For pictures in lists.
  void SetMaskInteraction(MaskInteraction interaction);
  void FlipAvatar(bool flip) { _avatarRenderer->SetFlipX(flip); }
  // Where the badge stands, for those that fly there.
  SceneObject& BadgeParent() const { return *_badgeParent; }

  void Destroyed() override;

 private:
  void LoadAvatar();
  void LoadBadge();
  // Puts a part where another one was, or nothing. It is drawn like the rest of the view.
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
