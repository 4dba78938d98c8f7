/*
 * Shows an avatar with a frame and, if wanted, a badge, and can be given one player after another.
 * Show compares the new look with the last and touches only the parts that differ. Avatar and
 * badge come through callbacks that check whether their id is still wanted, while the frame is
 * there at once. Frame and badge are borrowed from pools, and Replace is the one place where they
 * are put in and given back.
 */
#include "social/profile/ProfileView.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/pools/PoolableObject.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/visuals/SortingExtensions.h"
#include "social/profile/ProfileAssetManagementService.h"
#include "social/profile/ProfileAssetProvider.h"

namespace game {
COMPONENT(ProfileView);

static void SetMask(const SceneObject& tree, MaskInteraction interaction) {
  for (Renderer* renderer : tree.GetAllInTree<Renderer>()) renderer->SetMaskInteraction(interaction);
}

void ProfileView::Initialize(const ProfileViewModel& look, bool hasBadge) {
  // Must be set before Show, which loads a badge only if this is true.
  _hasBadge = hasBadge;
  Show(look);
  const auto reload = [this] {
    LoadAvatar();
    if (_hasBadge) LoadBadge();
  };
  _assetsReady = ProfileAssetManagementService::Instance().OnDLCAssetsReady.Subscribe({this, reload});
}

void ProfileView::Show(const ProfileViewModel& look) {
  // The new look is stored before anything is loaded, because the loaders read their ids from it
  // and their callbacks compare against it.
  const ProfileViewModel before = std::exchange(_look, look);
  if (look.AvatarId != before.AvatarId) {
    // Lists show one player after another in the same view, and the next avatar may never come.
    _avatarRenderer->SetSprite(nullptr);
    _loadingView->SetActive(true);
    LoadAvatar();
  }
  // The second test covers the first call, when the wanted id may equal the initial one although
  // no frame is there yet.
  if (look.FrameId != before.FrameId || !_frame)
    Replace(_frame, &ProfileAssetProvider::Instance().GetFrame(look.FrameId), *_frameParent);
  if (!_hasBadge || look.BadgeId == before.BadgeId) return;
  // The old badge goes at once, so that it is not seen on the next player while his own is
  // loading.
  Replace(_badge, nullptr, *_badgeParent);
  LoadBadge();
}

void ProfileView::LoadAvatar() {
  const auto show = [this, id = _look.AvatarId](const std::shared_ptr<Sprite>& avatar) {
    if (id != _look.AvatarId) return;  // the view shows another avatar by now
    _avatarRenderer->SetSprite(avatar);
    _loadingView->SetActive(false);
  };
  ProfileAssetProvider::Instance().LoadAvatar(_look.AvatarId, {this, show});
}
void ProfileView::LoadBadge() {
  const auto show = [this, id = _look.BadgeId](PoolableObject& badge) {
    // A late answer for an earlier badge is dropped before anything is spawned.
    if (id == _look.BadgeId) Replace(_badge, &Spawn(badge), *_badgeParent);
  };
  ProfileAssetProvider::Instance().LoadBadge(_look.BadgeId, {this, show});
}

void ProfileView::Replace(Ref<PoolableObject>& part, PoolableObject* with, SceneObject& parent) {
  if (const auto before = std::exchange(part, with)) {
    // The object goes back to its pool and may next be used where there is no mask, so the setting
    // must not stay on it.
    SetMask(before->Object(), MaskInteraction::None);
    before->Recycle();
  }
  if (!with) return;
  with->Object().SetParent(&parent, false);
  // Parts count their orders from the avatar's, which is 0 in the template.
  SortingExtensions::AddSortingOffset(with->Object(), _avatarRenderer->Order());
  SortingExtensions::SetSortingLayer(with->Object(), _avatarRenderer->Layer());
  SetMask(with->Object(), _avatarRenderer->MaskInteraction());
}

void ProfileView::SetSortingData(SortingData sorting) {
  // Moves the whole tree by the difference, which keeps the parts in order: if the avatar is at 5
  // and 30 is wanted, all move by 25 and a frame at 7 lands on 32.
  SortingExtensions::AddSortingOffset(Object(), sorting.Order - _avatarRenderer->Order());
  SortingExtensions::SetSortingLayer(Object(), sorting.Layer);
}
void ProfileView::SetMaskInteraction(MaskInteraction interaction) {
  SetMask(Object(), interaction);
}

void ProfileView::Destroyed() {
  // When the scopes are closing, the parts are left to go down with the scene instead of being
  // recycled.
  if (ScopeManager::Instance().AreScopesClosing()) return;
  Replace(_frame, nullptr, *_frameParent);
  Replace(_badge, nullptr, *_badgeParent);
}
}  // namespace game
