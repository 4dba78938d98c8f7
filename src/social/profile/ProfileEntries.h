#pragma once
#include "engine/text/TextRenderer.h"
#include "engine/tweens/Tween.h"
#include "social/profile/MilestoneFrames.h"
#include "ui/interactables/ActionButton.h"

namespace game {
class ProfileView;

// An avatar, frame or badge in a tab of ProfileDialog.
class ProfileEntry : public Component {
 public:
  // Touches count only inside `list`.
  void Initialize(int id, InteractableObject& list);
  int Id() const { return _id; }
  // Called when the tab is opened or left, so that a new item keeps its mark while the player looks at the tab.
  virtual void ReadNews() {}
  virtual void UpdateView() = 0;

 protected:
  virtual void OnTap() = 0;
  Ref<ActionButton> _entryButton;
  Ref<SceneObject> _selectionContainer;

 private:
  int _id = 0;
  FIELDS(Component, _entryButton, _selectionContainer)
};

class AvatarEntry final : public ProfileEntry {
 public:
  void SetAvatar(std::shared_ptr<Sprite> avatar) { _avatarRenderer->SetSprite(std::move(avatar)); }
  void UpdateView() override;

 private:
  void OnTap() override;
  Ref<SpriteRenderer> _avatarRenderer;
  FIELDS(ProfileEntry, _avatarRenderer)
};

// Shows the player in a frame. A locked frame says at which level it unlocks.
class FrameEntry final : public ProfileEntry {
 public:
  void SetFrame(const FrameDatum& frame);
  void ReadNews() override;
  void UpdateView() override;

 private:
  bool IsLocked() const;
  void OnTap() override;
  void ShakeLock();
  void ShowTooltip();

  int _unlockLevel = 0;
  bool _isNew = false;
  Ref<ProfileView> _profileView;
  Sequence _lockShake;
  Ref<SceneObject> _relativeContainer, _lockContainer, _newBadgeContainer;
  Ref<TextRenderer> _unlockLevelText;
  FIELDS(ProfileEntry, _relativeContainer, _lockContainer, _newBadgeContainer, _unlockLevelText)
};

class BadgeEntry final : public ProfileEntry {
 public:
  // `isLocked`: the badge that the card collection gives next.
  void SetBadge(bool isLocked);
  void ReadNews() override;
  void UpdateView() override;

 private:
  void OnTap() override;

  void LoadPictures();

  bool _isLocked = false, _isNew = false;
  Subscription _assetsReady;
  Ref<SceneObject> _badgeContainer, _lockContainer, _newBadgeIndicator;
  FIELDS(ProfileEntry, _badgeContainer, _lockContainer, _newBadgeIndicator)
};
}  // namespace game
