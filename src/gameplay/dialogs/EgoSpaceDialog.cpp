#include "gameplay/dialogs/EgoSpaceDialog.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/boosters/GameplayPrelevelBoosterService.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/offers/EgoCountService.h"
#include "gameplay/offers/EgoService.h"
#include "gameplay/physics/PhysicsService.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "system/AudioService.h"
#include "ui/input/InputListener.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/CenterAttractScrollableArea.h"

namespace game {
COMPONENT(EgoSpaceDialog);

namespace {
constexpr size_t MaxSingleLineLength = 14;
constexpr float ClockTime = 3;  // seconds until the added time has arrived

Routine PlayClockSound(float speed) {
  co_await Seconds(0.4f / speed);
  AudioService::Instance().Play(AudioTag::UI_Time_Ego_Bought);
}
Routine AddTimeThenClearTray(float speed) {
  const LockHold lock = GameplaySceneStateService::Instance().EgoSpaceLock.Hold();
  const LockHold touches = InputListener::Instance().Hold();
  co_await Seconds(ClockTime);
  GameplayUIService::Instance().BottomPanel().ClearBottomPanel(speed);
  GameplayPhysicsService::Instance().StopPhysicsAfterWait();
}
}  // namespace

void EgoSpaceDialog::InitializeView() {
  const auto& offers = EgoService::Instance();
  SetBuyText("clear_bar", offers.GetSpaceOfferCost(), MaxSingleLineLength);
  const int seconds = offers.GetSpaceOfferExtraTime();
  _timeText->SetText(GetTimeText(seconds, 75, 70));
  const bool hasBoosters = GetLightningBoosters() > 0;
  if (hasBoosters || seconds > 0) ShowWith(!hasBoosters ? "Time" : seconds > 0 ? "TimeAndRocket" : "IdleWithRocket");
}
void EgoSpaceDialog::ShowWith(const char* state) {
  _bigCleaner->SetActive(false);
  _smallCleaner->SetActive(true);
  _shownState = state;
  _animator->Play(state);
}
void EgoSpaceDialog::SetActiveState(bool state) {
  EgoBaseDialog::SetActiveState(state);
  if (state && _shownState) _animator->Play(_shownState, 0, 1);
}

int EgoSpaceDialog::GetLightningBoosters() const {
  return EgoService::Instance().GetSpaceOfferLightningBoosters();
}
int EgoSpaceDialog::GetExtraTime() const {
  return EgoService::Instance().GetSpaceOfferExtraTime();
}
bool EgoSpaceDialog::TryPurchase() const {
  return EgoService::Instance().TryPurchaseSpaceOffer();
}
void EgoSpaceDialog::GrantReward() {
  EgoCountService::Instance().TryDecreaseSpaceEgoCount();
  const float speed = GameplaySpeedService::Instance().SpaceEGOSpeedMultiplier();
  auto& scopes = ScopeManager::Instance();
  if (const int seconds = EgoService::Instance().GetSpaceOfferExtraTime(); seconds > 0) {
    const float clockSpeed = GameplaySpeedService::Instance().TimeEGOSpeedMultiplier();
    GameplayPrelevelBoosterService::Instance().PlayEGOClockBooster(seconds, clockSpeed);
    scopes.CreateTask(ServiceScopeType::LevelSessionScope, PlayClockSound(clockSpeed));
    scopes.CreateTask(ServiceScopeType::LevelSessionScope, AddTimeThenClearTray(speed));
    scopes.CreateTask(ServiceScopeType::LevelSessionScope,
                      PlayBoughtSound(AudioTag::UI_Space_Ego_Bought_02, ClockTime + 0.2f / speed, 1.2f / speed));
    return;
  }
  GameplayUIService::Instance().BottomPanel().ClearBottomPanel(speed);
  scopes.CreateTask(ServiceScopeType::LevelSessionScope, PlayBoughtSound(AudioTag::UI_Space_Ego_Bought, 0, 2 / speed));
}
}  // namespace game
