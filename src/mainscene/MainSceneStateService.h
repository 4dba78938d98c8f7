#pragma once
#include <functional>
#include <vector>

#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"

namespace game {
// What the home screen lets the player do at the moment, and what he has seen since it opened.
class MainSceneStateService final : public Service<MainSceneStateService, ServiceScopeType::MainSceneScope> {
 public:
  LockCounter LogicLock{"Logic Lock Counter"};  // for dialogs and animations that begin by themselves
  LockCounter PageLock{"Page Lock Counter"};    // for all that leads away from this page: its buttons, lives, shop
  // While it is held, the play button only speeds up the animations that still run.
  LockCounter PlayButtonLock{"Play Button Lock Counter"};
  LockCounter SettingsButtonLock{"Settings Button Lock Counter"};
  LockCounter ProfileButtonLock{"Profile Button Lock Counter"};
  LockCounter PageSwipeLock{"Page Swipe Lock Counter"};

  // Holds all of these locks except LogicLock, until the returned holds are dropped.
  [[nodiscard]] std::vector<LockHold> HoldAllButtons();
  // The lock check for a button that is locked by one of these locks, or by the lock of all input.
  static std::function<bool()> LockCheck(LockCounter MainSceneStateService::* lock);

  void OnPrelevelDialogOpened() { _hasPrelevelDialogOpened = true; }
  bool HasPrelevelDialogOpened() const { return _hasPrelevelDialogOpened; }
  void OnPackJourneyUnlockDialogOpened() { _hasPackJourneyUnlockDialogOpened = true; }
  bool HasPackJourneyUnlockDialogOpened() const { return _hasPackJourneyUnlockDialogOpened; }
  // Called when the server's list of events has been stored.
  void OnEventListReceived() { _hasEventListReceived = true; }
  bool HasEventListReceived() const { return _hasEventListReceived; }

 private:
  bool _hasPrelevelDialogOpened = false, _hasPackJourneyUnlockDialogOpened = false, _hasEventListReceived = false;
};
}  // namespace game
