/*
 * Runs what booster buttons have in common: the lock, the count, the tap and the free use in a
 * lesson. A tap goes to TryUseBooster, which checks the state of the game, spends one item and
 * then calls the virtual UseBooster, where a derived class adds its effect to the bookkeeping done
 * here. A lesson swaps the button's action for one that skips the spending, and
 * SetTutorialLook(false) puts the normal action back. Initialize has to come first, since it sets
 * the type and the unlocked state that the other methods read.
 */
#include "gameplay/boosters/GameplayBoosterButton.h"

#include "analytics/InventoryRecords.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/session/GameManager.h"
#include "levels/dialogs/BuyBoosterDialog.h"
#include "player/InventoryService.h"

namespace game {
namespace {
constexpr Vec3 TutorialOffset{0, 0, -30};  // in front of the dark background of a lesson
}

void GameplayBoosterButton::Initialize(InventoryType boosterType) {
  _boosterType = boosterType;
  // The unlock level itself counts: with 12, a player at level 11 sees the lock and one at level
  // 12 the count.
  _isUnlocked = InventoryService::Instance().CurrentLevel() >= GetEnabledLevel();
  _countContainer->SetActive(_isUnlocked);
  _emptyContainer->SetActive(false);
  _lockContainer->SetActive(!_isUnlocked);
  _freeContainer->SetActive(false);
  _unlockLevelText->SetText(FastLocalize::Get("lvl") + " " + std::to_string(GetEnabledLevel()));
  UpdateCount();
  _actionButton->AssignAction({this, [this] { TryUseBooster(); }});
}

void GameplayBoosterButton::UpdateCount() {
  // A locked button keeps both the count and the empty sign hidden, as Initialize left them.
  if (!_isUnlocked) return;
  const int count = InventoryService::Instance().GetItemAmount(_boosterType);
  _emptyContainer->SetActive(count < 1);
  _countContainer->SetActive(count > 0);
  _infoText->SetText(std::to_string(count));
}

bool GameplayBoosterButton::IsBoosterUsable() const {
  return _isUnlocked && ReadyToUse() && GameManager::Instance().IsPlaying() &&
         GoalService::Instance().DoesRemainingGoalExist();
}

void GameplayBoosterButton::TryUseBooster() {
  // With the goals reached, a tap does nothing at all; not even the dialog opens.
  if (!GoalService::Instance().DoesRemainingGoalExist()) return;
  auto& inventory = InventoryService::Instance();
  const JsonInventory before;
  if (!IsBoosterUsable()) {
    inventory.GetItemAmount(_boosterType) > 0 ? OnBoosterCantBeUsed() : BuyBoosterDialog::Open(_boosterType);
  } else if (inventory.TrySpendItemAmount(_boosterType, 1)) {
    UpdateCount();
    UseBooster();
    GameplayAnalyticsService::Instance().RegisterClick(GameplayAnalyticsService::ClickOf(_boosterType));
    GameAnalytics::SendBoosterUse(_boosterType, before);
  } else {
    // Reached when the booster could act but the stock could not pay for it.
    BuyBoosterDialog::Open(_boosterType);
  }
}

void GameplayBoosterButton::UseBooster() {
  GameplayAnalyticsService::Instance().RegisterBoosterUsage(BoosterUseType::InGame, _boosterType);
  GameManager::Instance().OnBoosterUsed();
}

void GameplayBoosterButton::PlayUseAnimation(float speed) {
  _animator->SetSpeed(speed);
  _animator->Play("Play");
}
Task GameplayBoosterButton::After(float seconds, Callback<> action) {
  return ScopeManager::Instance().CreateTask(ServiceScopeType::LevelSessionScope,
                                             WaitAndInvoke(std::move(action), seconds));
}

void GameplayBoosterButton::Reset() {
  _animator->Play("Idle");
  SetTutorialLook(false);
}

void GameplayBoosterButton::SetTutorialLook(bool isOn) {
  // The shift below is relative, so a second call with the same value would move the button again,
  // to -60 instead of -30. This check also lets Reset call the method outside a lesson without any
  // effect.
  if (isOn == _freeContainer->IsActive()) return;
  _freeContainer->SetActive(isOn);
  Object().SetLocalPosition(Object().LocalPosition() + (isOn ? TutorialOffset : -TutorialOffset));
  if (isOn) {
    _countContainer->SetActive(false);
    _emptyContainer->SetActive(false);
  } else {
    UpdateCount();
    _actionButton->AssignAction({this, [this] { TryUseBooster(); }});
  }
}
void GameplayBoosterButton::UpdateVisualsForTutorial() {
  SetTutorialLook(true);
}
void GameplayBoosterButton::AssignTutorialAction(Callback<> onUse) {
  // Calls UseBooster directly and so spends nothing and skips the checks of TryUseBooster.
  _actionButton->AssignAction({this, [this, onUse] {
    SetTutorialLook(false);
    UseBooster();
    onUse();
  }});
}
}  // namespace game
