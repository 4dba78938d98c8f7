#include "gameplay/dialogs/EgoTimeDialog.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/boosters/GameplayPrelevelBoosterService.h"
#include "gameplay/offers/EgoCountService.h"
#include "gameplay/offers/EgoService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/CenterAttractScrollableArea.h"

namespace game {
COMPONENT(EgoTimeDialog);

static constexpr size_t MaxSingleLineLength = 12;

void EgoTimeDialog::InitializeView() {
  const auto& offers = EgoService::Instance();
  SetBuyText("play_on", offers.GetTimeOfferCost(), MaxSingleLineLength);
  _initialTime = offers.GetTimeOfferBaseTime();
  _incrementTime = offers.GetTimeOfferExtraTime() - _initialTime;
  const bool isAlone = GetLightningBoosters() < 1;
  _single.Container->SetActive(isAlone);
  _multiple.Container->SetActive(!isAlone);
  const Reward& shown = isAlone ? _single : _multiple;
  shown.Time->SetText(GetTimeText(_initialTime));
  shown.Increment->SetText(GetTimeText(_incrementTime));
  if (_incrementTime > 0) shown.Animator->SetTrigger("Increase");
}
void EgoTimeDialog::IncreaseTime() {
  for (const Reward& reward : {_single, _multiple}) reward.Time->SetText(GetTimeText(_initialTime + _incrementTime));
}

int EgoTimeDialog::GetLightningBoosters() const {
  return EgoService::Instance().GetTimeOfferLightningBoosters();
}
int EgoTimeDialog::GetExtraTime() const {
  return EgoService::Instance().GetTimeOfferExtraTime();
}
bool EgoTimeDialog::TryPurchase() const {
  return EgoService::Instance().TryPurchaseTimeOffer();
}
void EgoTimeDialog::GrantReward() {
  EgoCountService::Instance().TryDecreaseTimeEgoCount();
  const float speed = GameplaySpeedService::Instance().TimeEGOSpeedMultiplier();
  GameplayPrelevelBoosterService::Instance().PlayEGOClockBooster(EgoService::Instance().GetTimeOfferExtraTime(), speed);
  ScopeManager::Instance().CreateTask(ServiceScopeType::GameplayScope,
                                      PlayBoughtSound(AudioTag::UI_Time_Ego_Bought, 0.4f / speed, 1.6f / speed));
}
}  // namespace game
