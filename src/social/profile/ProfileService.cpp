/*
 * Keeps the player's look in memory, in the local store and on the server, and works out what in
 * his profile is marked as new. A setter changes the look in memory, marks it as unsent, sends it
 * if asked to, stores the id and then tells the views. One lock holds back the views while a frame
 * is on its way, another the indicators while a badge is. The marks are computed on demand from
 * stored flags, levels and the badge service, so OnIndicatorUpdateNeeded carries no data and its
 * listeners have to ask again.
 */
#include "social/profile/ProfileService.h"

#include <loginResponseMessage.pb.h>
#include <syncFullResponseMessage.pb.h>

#include <algorithm>

#include "backend/GameBackendService.h"
#include "database/DatabaseHelperService.h"
#include "database/dao/ProfileDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"
#include "levels/NextLevel.h"
#include "mainscene/flow/MainSceneTutorialFlowTask.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "social/nickname/SetNicknameDialog.h"
#include "social/profile/MilestoneFrames.h"
#include "social/profile/ProfileCommands.h"
#include "social/profile/ProfileDialog.h"
#include "social/profile/ProfileItemData.h"
#include "social/profile/ProfileRandomUtil.h"
#include "social/profile/TutorialProfile.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
int CurrentLevel() {
  return InventoryService::Instance().CurrentLevel();
}

// The tabs with something new are stored as two sets, by whether the player wears the new item already.
using TabSet = const ProfileDao::Property<std::string> ProfileDao::*;
// Pointers to members let the helpers below work on either of the two stored sets.
constexpr TabSet NotEquipped = &ProfileDao::NotEquippedNotSeenProfileTypes,
                 Equipped = &ProfileDao::EquippedNotSeenProfileTypes;

std::set<int> TabsOf(TabSet tabs) {
  return ToHashSet((ProfileDao::Instance().*tabs)());
}
void Add(TabSet tabs, ProfileTabType tab) {
  auto all = TabsOf(tabs);
  // The set is written back only if the tab was not in it yet, which spares the store a needless
  // write.
  if (all.insert(int(tab)).second) (ProfileDao::Instance().*tabs).Set(TextOf(all));
}
void Remove(TabSet tabs, ProfileTabType tab) {
  auto all = TabsOf(tabs);
  if (all.erase(int(tab))) (ProfileDao::Instance().*tabs).Set(TextOf(all));
}
ProfileTabType FirstOf(TabSet tabs) {
  const auto all = TabsOf(tabs);
  // The order of this list decides: if both tabs have something new, the badges win.
  for (const auto tab : {ProfileTabType::Badge, ProfileTabType::Frame})
    if (all.contains(int(tab))) return tab;
  return ProfileTabType::None;
}
}  // namespace

void ProfileService::Initialize() {
  ControllerInjectorBase::Initialize();
  const auto onLogin = [this](const ServerNews::Login& login) {
    // Only an answer with a restore value of 0 is met with the look held here; after any other
    // value nothing is sent.
    if (login.Answer.restore() == 0) SendSetProfileDataCommand(_look);
  };
  const auto onSync = [this](const ServerNews::FullSync& sync) {
    const auto& badges = sync.Answer.unlockedbadgeids();
    const auto& avatars = sync.Answer.unlockedavatarids();
    // Both lists are handed over before the indicators are told, because ShouldShowBadgeIndicator
    // asks the badge service and would otherwise answer from the old list.
    BadgeDataService::Instance().OnNewDataReceived({badges.begin(), badges.end()});
    AvatarDataService::Instance().OnNewDataReceived({avatars.begin(), avatars.end()});
    OnIndicatorUpdateNeeded();
  };
  auto& news = ServerNews::Instance();
  _loggedIn = news.LoggedIn.Subscribe({this, onLogin}, LoginOrder::Profile);
  _synced = news.Synced.Subscribe({this, onSync}, SyncOrder::Profile);
  // Must come before RepairLook, which takes an id of 0 for a missing choice and stores another in
  // its place.
  ReadLook();
  const auto& profile = ProfileDao::Instance();
  auto& server = GameBackendService::Instance();
  if (profile.NeedToShowProfileTutorial() && !profile.HasSeenProfileTutorial())
    server.Send(std::make_shared<GetProfileTutorialInfoCommand>());
  // An earlier run may have ended before the server confirmed the tutorial, so the command is sent
  // again at each start until the flag is gone.
  if (profile.ProfileTutorialDataSyncNeeded()) server.Send(std::make_shared<SetProfileTutorialAsSeenCommand>());
  // After a sign-in the player's look may still have to come from the server, with all his progress.
  if (!UserPropertiesDao::Instance().HasKey(DatabaseHelperService::ProgressAwaited)) RepairLook();
}
void ProfileService::Destroy() {
  // The waiting coroutine holds a plain pointer to this service, so it is ended before the service
  // itself is torn down.
  _awaitingProfileFrameChange.Destroy();
  ControllerInjectorBase::Destroy();
}

void ProfileService::ReadLook() {
  const auto& profile = ProfileDao::Instance();
  _look = {profile.ProfileAvatarId(), profile.ProfileFrameId(), profile.ProfileBadgeId()};
}
// A new player has no avatar and no frame yet, nor has a player for whom the server knows none.
void ProfileService::RepairLook() {
  // A user id of 0 stands for a player whom the server does not know yet. For him a missing avatar
  // or frame is normal and no error is reported.
  const bool isKnown = UserService::Instance().UserId() != 0;
  if (_look.AvatarId == 0) {
    if (isKnown) LogManager::ReportError(LogTag::Profile, "ProfileService: AvatarId is 0, this should be impossible.");
    // A known player gets the avatar seeded by his user id, the same that
    // ProfileRandomUtil::LookOf gives for a record without one. Without an id there is no seed, so
    // the draw is free and the stored result keeps it stable.
    SetAvatar(isKnown ? ProfileRandomUtil::GetRandomAvatarIdForUser() : ProfileRandomUtil::GetNotSeededRandomAvatarId(),
              false);
  }
  if (_look.FrameId == 0) {
    if (isKnown) LogManager::ReportError(LogTag::Profile, "ProfileService: FrameId is 0, this should be impossible.");
    // At a level where no milestone frame is unlocked yet, this stores the default frame, so the
    // id is no longer 0 at the next start.
    SetFrame(ProfileRandomUtil::GetLastUnlockedProfileFrame(CurrentLevel()), false, {}, false);
  }
}

void ProfileService::SetAvatar(int avatarId, bool syncWithBackEnd) {
  // An id of 0 means that nothing is chosen. If it were stored, RepairLook would later replace it
  // with an avatar that the player did not pick.
  if (avatarId == 0) return LogManager::ReportError(LogTag::Profile, "AvatarId cannot be 0.");
  _look.AvatarId = avatarId;
  SyncOrMark(syncWithBackEnd);
  ProfileDao::Instance().ProfileAvatarId.Set(avatarId);
  Notify();
}
void ProfileService::SetBadge(int badgeId, bool syncWithBackEnd, bool newlyAcquiredAndEquipped) {
  // Unlike the setters for avatar and frame, this one accepts 0, which is the normal state of a
  // player without a badge.
  _look.BadgeId = badgeId;
  SyncOrMark(syncWithBackEnd);
  ProfileDao::Instance().ProfileBadgeId.Set(badgeId);
  Notify();
  if (!newlyAcquiredAndEquipped) return;
  // From here on the badge counts as shown but its tab is remembered, so that the profile can
  // still open there.
  Add(Equipped, ProfileTabType::Badge);
  BadgeDataService::Instance().SetBadgeShown(badgeId);
  // OnBadgeAnimationStarted took this lock. A badge that is put on without an animation finds it
  // free, and the check keeps the counter from falling below zero.
  if (_badgeIndicatorUpdateLock.IsLocked()) _badgeIndicatorUpdateLock.Decrease();  // the badge has arrived
}
void ProfileService::SetFrame(int frameId, bool syncWithBackEnd, std::function<bool()> setDelayed,
                              bool newlyAcquiredAndEquipped) {
  if (frameId == 0) return LogManager::ReportError(LogTag::Profile, "FrameId cannot be 0.");
  // The look in memory has to change before SyncOrMark, because the command is built from it.
  _look.FrameId = frameId;
  SyncOrMark(syncWithBackEnd);
  ProfileDao::Instance().ProfileFrameId.Set(frameId);
  if (newlyAcquiredAndEquipped) {
    Add(Equipped, ProfileTabType::Frame);
    // The player already wears the frame, so the claim that was waiting to be marked as new is
    // withdrawn. The stored flag must be cleared first: ClearDelayedFrame lifts the delay and
    // raises the event, and listeners would otherwise still find an unseen frame.
    if (_hasDelayedFrameClaim) {
      ProfileDao::Instance().ClaimedAnyFrames.Set(false);
      ClearDelayedFrame();
    }
  }
  // With a condition, the id is already stored and perhaps sent, and only the views wait; they are
  // told by the coroutine instead of here.
  if (setDelayed)
    ShowFrameWhen(std::move(setDelayed));
  else
    Notify();
}

// Must be called before the change is stored: if the game is killed in between, the server must still hear of it.
void ProfileService::SyncOrMark(bool syncWithBackEnd) {
  // Stays set until the server has answered, because the game may end before that.
  ProfileDao::Instance().ProfileDataSyncNeeded.Set(true);
  // Without this call the mark alone remains, and OnMainSceneInitialize sends the look when it
  // finds it.
  if (syncWithBackEnd) SendSetProfileDataCommand(_look);
}
void ProfileService::SendSetProfileDataCommand(const ProfileViewModel& look) {
  GameBackendService::Instance().Send(std::make_shared<SetProfileInfoCommand>(look));
}

void ProfileService::Notify() {
  // While the lock is held, changes of avatar and badge are kept from the views as well. Nothing
  // is lost, since the later call passes on the whole look as it is then.
  if (!_profileViewUpdateLock.IsLocked()) OnModelChange(_look);
}
void ProfileService::ShowFrameWhen(std::function<bool()> isShown) {
  // The coroutine gets all it needs as parameters, which are kept in its frame. Captures would
  // belong to the lambda, which is gone when this function returns while the coroutine still
  // waits.
  const auto show = [](ProfileService* service, std::function<bool()> isShown, LockHold hold) -> Routine {
    co_await Until(std::move(isShown));
    // The lock has to be released first, or Notify would find it held and stay silent.
    hold.Release();
    service->Notify();
  };
  // The new hold is taken before the assignment replaces an earlier task, so the lock is not free
  // in between and the views do not see the frame too early.
  _awaitingProfileFrameChange = ScopeManager::Instance().CreateTask(
      ServiceScopeType::ApplicationScope, show(this, std::move(isShown), _profileViewUpdateLock.Hold()));
}

void ProfileService::OnFrameClaimed() {
  // A claim that is already visible as new needs no second mark and must not be hidden again by
  // the delay.
  if (HasClaimedAnyFrames()) return;
  ProfileDao::Instance().ClaimedAnyFrames.Set(true);
  // The delay lives only in memory while the claim is stored. If the game ends before
  // ClearDelayedFrame, the frame simply counts as new at the next start.
  _hasDelayedFrameClaim = true;
  OnIndicatorUpdateNeeded();
}
void ProfileService::OnFrameClaimedNotEquipped() {
  Add(NotEquipped, ProfileTabType::Frame);
}
void ProfileService::ClearDelayedFrame() {
  _hasDelayedFrameClaim = false;
  OnIndicatorUpdateNeeded();
}

void ProfileService::OnBadgeAnimationFinished() {
  Add(NotEquipped, ProfileTabType::Badge);
  // Lowers the counter without a check, so it needs a matching OnBadgeAnimationStarted whose lock
  // SetBadge has not already released.
  _badgeIndicatorUpdateLock.Decrease();
  OnIndicatorUpdateNeeded();
}
void ProfileService::TryUnlockBadge(int badgeId) {
  // The unlock is stored even while a badge is flying; the lock only keeps back the event, which
  // OnBadgeAnimationFinished then raises.
  if (BadgeDataService::Instance().TryUnlockItem(badgeId) && !_badgeIndicatorUpdateLock.IsLocked())
    OnIndicatorUpdateNeeded();
}
const std::vector<int>& ProfileService::GetUnlockedBadges() const {
  return BadgeDataService::Instance().GetUnlockedItems();
}
bool ProfileService::IsBadgeNewlyUnlocked(int badgeId) const {
  return BadgeDataService::Instance().IsBadgeNew(badgeId);
}

bool ProfileService::HasClaimedAnyFrames() const {
  return !_hasDelayedFrameClaim && ProfileDao::Instance().ClaimedAnyFrames();
}
bool ProfileService::HasUnseenFrame() const {
  const int lastSeen = ProfileDao::Instance().ProfileDialogLastFrameTabSelectedLevel();
  return HasClaimedAnyFrames() && std::ranges::any_of(MilestoneFrames, [&](const FrameDatum& frame) {
    // If the tab was last seen at level 20 and the player is now at 35, a frame for level 30
    // counts, but those for 20 and 40 do not.
    return lastSeen < frame.UnlockLevel && frame.UnlockLevel <= CurrentLevel();
  });
}
bool ProfileService::ShouldShowNewBadgeForFrameEntry(const FrameDatum& frame) const {
  // The frame that the player wears is not marked, even if he got it just now.
  if (frame.Id == _look.FrameId || !HasClaimedAnyFrames()) return false;
  const auto& profile = ProfileDao::Instance();
  const bool isFirstVisit = !profile.HasSeenFirstTimeFrameTabAfterSeenTutorial();
  // On the first visit the level last seen does not matter and each frame from level 1 on is
  // marked. Later, with 20 as the level last seen, only frames from 21 on are.
  return (isFirstVisit && frame.UnlockLevel >= 1) ||
         profile.ProfileDialogLastFrameTabSelectedLevel() < frame.UnlockLevel;
}
bool ProfileService::ShouldShowBadgeIndicator() const {
  return BadgeDataService::Instance().AreThereAnyNewBadges();
}
bool ProfileService::IsInTutorial() const {
  const auto& profile = ProfileDao::Instance();
  // Two calls can end this state: OnTutorialShown clears the first flag and OnFrameTabShown may
  // set the second.
  return profile.NeedToShowProfileTutorial() && !profile.HasSeenFirstTimeFrameTabAfterSeenTutorial();
}

void ProfileService::OnFrameTabShown(bool fromTutorial) {
  auto& profile = ProfileDao::Instance();
  const bool isFirstVisit = !profile.HasSeenFirstTimeFrameTabAfterSeenTutorial();
  // What the tutorial has just pointed at stays marked as new.
  if (!fromTutorial || !isFirstVisit) profile.ClaimedAnyFrames.Set(false);
  // Reads the level of the previous visit, so it must stand before that level is overwritten
  // below. With 0 stored, a visit at level 12 only stores 12; the next visit finds 12 and ends the
  // first-time state.
  if (isFirstVisit && profile.ProfileDialogLastFrameTabSelectedLevel() > 0)
    profile.HasSeenFirstTimeFrameTabAfterSeenTutorial.Set(true);
  profile.ProfileDialogLastFrameTabSelectedLevel.Set(CurrentLevel());
  ConsumeProfileTabFromNotSeenSet(ProfileTabType::Frame);
  OnIndicatorUpdateNeeded();
}
void ProfileService::OnBadgeTabShown() {
  // The badges are marked as seen before the event, so that listeners who ask again find nothing
  // new.
  BadgeDataService::Instance().MarkAllBadgesAsSeen();
  ConsumeProfileTabFromNotSeenSet(ProfileTabType::Badge);
  OnIndicatorUpdateNeeded();
}

ProfileTabType ProfileService::GetLastNotEquippedProfileTabToOpen() const {
  return FirstOf(NotEquipped);
}
ProfileTabType ProfileService::GetLastEquippedProfileTabToOpen() const {
  return FirstOf(Equipped);
}
void ProfileService::ConsumeProfileTabFromNotSeenSet(ProfileTabType tab) {
  // A tab can be in both sets, by one item that is worn and another that is not, and seeing the
  // tab settles both.
  Remove(NotEquipped, tab);
  Remove(Equipped, tab);
}

void ProfileService::ProfilePanelClicked() {
  const auto& profile = ProfileDao::Instance();
  // Has to be read before OnTutorialShown, which changes both flags. The dialog gets the value by
  // copy, since it may open only after the player has dealt with his name.
  const bool fromTutorial = profile.NeedToShowProfileTutorial() && !profile.HasSeenProfileTutorial();
  if (fromTutorial) OnTutorialShown();
  const auto open = [fromTutorial] {
    DialogService::Instance().OpenDialog<ProfileDialog>("Dialogs/Profile/ProfileDialog", fromTutorial);
  };
  if (GameBackendService::IsThereServer())
    SetNicknameDialog::TryOpen("ProfileForce", {this, open}, {this, open});
  else
    open();
}

// The player has been shown where his profile is. Its frames are marked as new, so that he finds them.
void ProfileService::OnTutorialShown() {
  const auto& profile = ProfileDao::Instance();
  // Both the lesson and a tap on the picture lead here, and only the first of them may have an
  // effect.
  if (profile.HasSeenProfileTutorial()) return;
  // Kept in a local because the block below clears the flag.
  const bool isNewToServer = profile.NeedToShowProfileTutorial();
  ProfileDao::Instance().Write([&] {
    profile.ClaimedAnyFrames.Set(true);
    profile.HasSeenProfileTutorial.Set(true);
    profile.NeedToShowProfileTutorial.Set(false);
    profile.ProfileWaitingForTutorial.Set(false);
    // Stays set until the server has answered, or another device might show the tutorial again.
    if (isNewToServer) profile.ProfileTutorialDataSyncNeeded.Set(true);
  });
  // Sent only after the flag for the missing answer is stored: if the game ends right here,
  // Initialize sends the command again.
  if (isNewToServer) GameBackendService::Instance().Send(std::make_shared<SetProfileTutorialAsSeenCommand>());
}

void ProfileService::OnLevelEnd() {
  const auto& profile = ProfileDao::Instance();
  if (!profile.ProfileWaitingForTutorial() || profile.HasSeenProfileTutorial() ||
      profile.ProfileTutorialDataSyncNeeded())
    return;
  auto lesson = std::make_unique<TutorialProfile>(Callback<>(this, [this] { OnTutorialShown(); }));
  // The condition is passed as a function, so the kind of the next level is asked for when the
  // task calls it and not at the end of this level.
  std::make_shared<MainSceneTutorialFlowTask>(std::move(lesson), MainSceneFlowTaskOrder::ProfileTutorial, [] {
    return NextLevel::Ready() == LevelKind::Match;
  })->Register();
}
void ProfileService::OnMainSceneInitialize() {
  // Catches up on choices that were stored without being sent, and on those that were sent but not
  // answered.
  if (ProfileDao::Instance().ProfileDataSyncNeeded()) SendSetProfileDataCommand(_look);
  if (ShouldShowBadgeIndicator()) OnIndicatorUpdateNeeded();
}
void ProfileService::OnFullSync() {
  // The store is read again because a sync can have changed it behind the look in memory. The
  // repair follows, also the one that Initialize put off while progress was awaited, and its
  // setters tell the views again if an id was missing.
  ReadLook();
  Notify();
  RepairLook();
}
}  // namespace game
