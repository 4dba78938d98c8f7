#pragma once
#include <functional>
#include <vector>

#include "backend/ServerNews.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/tasks/Task.h"
#include "player/ControllerInjectorBase.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
struct FrameDatum;

// How the player looks to himself and others, and what is new in his profile.
class ProfileService final : public ControllerInjectorBase<ProfileService, ServiceScopeType::ApplicationScope> {
 public:
  ProfileService()
      : _profileViewUpdateLock("ProfileViewUpdateLock"), _badgeIndicatorUpdateLock("BadgeIndicatorUpdateLock") {}
  void Initialize() override;
  void Destroy() override;

  // Changes with the player's look: keep a copy to remember an earlier one.
  const ProfileViewModel& PlayerProfileViewModel() const { return _look; }
  // Every view that shows the player follows this.
  Event<const ProfileViewModel&> OnModelChange;

  // These store the choice at once. With `syncWithBackEnd` the server is told now, otherwise by the next home screen.
  void SetAvatar(int avatarId, bool syncWithBackEnd);
  void SetBadge(int badgeId, bool syncWithBackEnd, bool newlyAcquiredAndEquipped);  // 0 takes it off
  // With `setDelayed`, views show the frame only when that returns true: the frame may still be flying to its place.
  void SetFrame(int frameId, bool syncWithBackEnd, std::function<bool()> setDelayed, bool newlyAcquiredAndEquipped);
  void SendSetProfileDataCommand(const ProfileViewModel& look);

  // A frame was granted for a milestone. It is not marked as new before ClearDelayedFrame, when the player has seen it.
  void OnFrameClaimed();
  void OnFrameClaimedNotEquipped();
  void ClearDelayedFrame();
  // Called before and after a won badge flies to the profile. Its mark waits until then.
  void OnBadgeAnimationStarted() { _badgeIndicatorUpdateLock.Increase(); }
  void OnBadgeAnimationFinished();

  void TryUnlockBadge(int badgeId);
  const std::vector<int>& GetUnlockedBadges() const;
  bool IsBadgeNewlyUnlocked(int badgeId) const;

  // What is new, for the marks on the profile button and on the tabs of the profile dialog.
  Event<> OnIndicatorUpdateNeeded;
  bool ShouldShowPanelIndicator() const { return ShouldShowFrameIndicator() || ShouldShowBadgeIndicator(); }
  bool ShouldShowFrameIndicator() const { return HasUnseenFrame() || IsInTutorial(); }
  bool ShouldShowBadgeIndicator() const;
  bool HasUnseenFrame() const;
  bool ShouldShowNewBadgeForFrameEntry(const FrameDatum& frame) const;
  bool IsInTutorial() const;
  void OnFrameTabShown(bool fromTutorial);
  void OnBadgeTabShown();

  // The tab with something that the player has not seen yet, or None.
  ProfileTabType GetLastNotEquippedProfileTabToOpen() const;
  ProfileTabType GetLastEquippedProfileTabToOpen() const;
  void ConsumeProfileTabFromNotSeenSet(ProfileTabType tab);

  // The player has tapped his picture. Without a name he is asked for one first.
  void ProfilePanelClicked();

  void OnMainSceneInitialize() override;
  void OnLevelEnd() override;
  void OnFullSync() override;

 private:
  void ReadLook();
  void RepairLook();
  void SyncOrMark(bool syncWithBackEnd);
  void Notify();
  void ShowFrameWhen(std::function<bool()> isShown);
  bool HasClaimedAnyFrames() const;
  void OnTutorialShown();

  ProfileViewModel _look;
  bool _hasDelayedFrameClaim = false;
  Task _awaitingProfileFrameChange;
  LockCounter _profileViewUpdateLock, _badgeIndicatorUpdateLock;
  Subscription _loggedIn, _synced;
};
}  // namespace game
