/*
 * Draws the lives, the time text and the number of inbox lives, and redraws them on events of
 * LifeService and InboxService. It shows the visual amounts, which differ from the real ones while
 * rewards are held back. PlayLifeCollectSequence() sends off a LifeAnimation, which releases its
 * lives on arrival and then calls PlayHitAnimation(); that redraws this panel and, through
 * LifePanelService, the others.
 */
#include "mainscene/toparea/LifePanel.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "levels/dialogs/OutOfLivesDialog.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/toparea/LifeAnimation.h"
#include "mainscene/toparea/LifePanelService.h"
#include "player/InboxService.h"
#include "player/LifeService.h"
#include "social/inbox/InboxDialog.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(LifePanel);

void LifePanel::Initialize() {
  LifePanelService::Instance().Register(*this);
  UpdateRemainingTime();
  auto& lives = LifeService::Instance();
  auto& inbox = InboxService::Instance();
  // Both events lead to the same full redraw, so it does not matter which of them comes first or
  // whether both come.
  for (auto* changed : {&lives.OnRemainingTimeChanged, &lives.OnCurrentLifeChanged})
    _subscriptions.push_back(changed->Subscribe({this, [this] { UpdateRemainingTime(); }}));
  _subscriptions.push_back(inbox.OnLifeCountUpdated.Subscribe({this, [this] { UpdateInboxLifeCount(); }}));
  _inboxButton->AssignAction({this, [this] { OnClick(); }});
  // The inbox lifts the panel above itself. While a dialog is open, the panel only shows the lives.
  _inboxButton->AssignLockCheck([isLocked = MainSceneStateService::LockCheck(&MainSceneStateService::PageLock)] {
    return isLocked() || DialogService::Instance().IsAnyActiveDialog();
  });
  RememberRestScale();
  UpdateInboxLifeCount();
}

void LifePanel::UpdateRemainingTime() {
  auto& lives = LifeService::Instance();
  const bool isUnlimited = lives.VisualState() == LifeState::Unlimited;
  _infiniteIcon->SetActive(isUnlimited);
  _lifeAmountText->Object().SetActive(!isUnlimited);
  if (isUnlimited) return _nextLifeTimeText->SetText(lives.VisualUnlimitedTimeText());
  // Example: if 5 lives are owned and 1 still flies, 4 is written here. Should the visual state
  // already be Full, the method then returns early and the time text keeps what it said before.
  _lifeAmountText->SetText(std::to_string(lives.VisualLifeAmount()));
  // While some lives still fly, the text does not say that they are full.
  if (lives.VisualState() == LifeState::Full && lives.VisualLifeAmount() < lives.CurrentLifeAmount()) return;
  _nextLifeTimeText->SetText(lives.RemainingTimeText());
}
void LifePanel::UpdateInboxLifeCount() {
  const int count = InboxService::Instance().GetCount();
  _inboxLifeIndicator->SetActive(count != 0);
  _inboxLifeAmount->SetText(std::to_string(count));
}

void LifePanel::OnClick() {
  // The choice goes by State(), not by the VisualState() that is drawn, so lives in flight already
  // count here. Only Filling leads to the OutOfLivesDialog; full or unlimited lives open the
  // inbox.
  if (LifeService::Instance().State() != LifeState::Filling) return InboxDialog::Open();
  OutOfLivesDialog::Open(ShownFromType::LifePanel, [] { DialogService::Instance().CloseAllDialogsSilent(); });
}

void LifePanel::PlayLifeCollectSequence(Vec3 startPosition, int claimUnlimitedLifeAmount, int amount) {
  // The heart becomes a sibling of the panel, so the local scale that StartAnimation() copies from
  // the panel means the same for both. Its position must be set before the start, as the flight
  // begins from there.
  auto& heart = Instantiate<LifeAnimation>("UI/LifeAnimation", Object().Parent());
  heart.Object().SetPosition(startPosition);
  heart.StartAnimation(SortingLayer::UI, *this, claimUnlimitedLifeAmount, amount);
}

void LifePanel::PlayHitAnimation() {
  Bounce();
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  _heartHitParticle->Play();
  UpdateRemainingTime();
  LifePanelService::Instance().UpdateLifeViewsExceptCaller(*this);
}
void LifePanel::KeepShowingUsedLife() {
  // The held amount is the change that the level has made: with 5 lives before and 4 left, holding
  // -1 keeps 5 on show. Destroyed() lets go of it together with the panel.
  _usedLife = DelayedRewardService::Instance().Hold(InventoryType::Life, -1);
}
}  // namespace game
