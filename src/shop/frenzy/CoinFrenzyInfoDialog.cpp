#include "shop/frenzy/CoinFrenzyInfoDialog.h"

#include <AudioTags.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "player/DelayedRewardService.h"
#include "player/LifeService.h"
#include "player/RewardUtils.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/PurchaseClaimOperationsService.h"
#include "shop/frenzy/CoinFrenzyMissionEntry.h"
#include "shop/offers/PriceLoadingView.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(CoinFrenzyInfoDialog);
using enum CoinFrenzyOfferState;

static CoinFrenzyService& Frenzy() {
  return CoinFrenzyService::Instance();
}
// How many steps fit into the window.
static constexpr int StepsInSight = 3;

CoinFrenzyInfoDialog* CoinFrenzyInfoDialog::Open(const Opening& opening) {
  if (!Frenzy().IsOpen()) return nullptr;
  auto& dialog =
      DialogService::Instance().CreateDialog<CoinFrenzyInfoDialog>("Dialogs/CoinFrenzy/CoinFrenzyInfoDialog");
  dialog.Initialize(opening);
  dialog.Show();
  Frenzy().OnInfoDialogShown();
  return &dialog;
}

void CoinFrenzyInfoDialog::Initialize(const Opening& opening) {
  _opening = opening;
  _seenProgress = Frenzy().CurrentMeta()->LastSeenProgress;
  _progress = Frenzy().Progress();
  _closeButton->AssignAction({this, [this] { Close(); }});
  _timer->Initialize([] { return Frenzy().RemainingTime(); }, {this, [this] { ShowOffer(); }});
  AddSteps();
  ShowOffer();
  const auto showPrice = [this] { _priceText->SetText(ShopDataService::GetPriceText(*_package)); };
  showPrice();
  _pricesChanged = BillingAPIService::Instance().OnProductListReceived.Subscribe({this, showPrice});
  _priceLoading->Initialize(_package);
  _purchaseButton->AssignAction({this, [this] {
    BasePurchaseFlowController::Start({_package, _opening.Place.Type, _opening.Place.Trigger, _opening.Place.From},
                                      _opening.OnCompleted);
  }});
}
void CoinFrenzyInfoDialog::AddSteps() {
  const bool isLocked = !Frenzy().IsPurchased() || _opening.IsUnlocking;
  const auto& steps = Frenzy().CurrentOfferData()->Steps;
  for (size_t i = 0; i < steps.size(); ++i) {
    auto& view = Instantiate<CoinFrenzyMissionEntry>("Dialogs/CoinFrenzy/CoinFrenzyMissionEntry", &_rows->Object());
    view.Initialize(int(i), steps[i], isLocked, _seenProgress, *_area,
                    {this, [this](const std::vector<RewardData>& claimed) { Collect(claimed); }});
    _rows->AddChild(view.Frame());
    _steps.push_back(&view);
  }
  const int completed = Frenzy().GetCompletedStepCount(_seenProgress);
  _area->ScrollContentToStart();
  if (completed >= StepsInSight && !_opening.IsUnlocking)
    _area->ScrollContentToEntry(0, std::min(completed, int(steps.size()) - 1));
  if (_opening.IsFirst) _area->ScrollContentToBottom();  // where RollBy begins
}

void CoinFrenzyInfoDialog::ShowOffer() {
  // It promises less once its time is over, and nothing new if it cannot be sold any more.
  if (auto package = Frenzy().TryGetCoinFrenzyPackage(_opening.Place.Trigger)) _package = std::move(package);
  _totalText->SetText(LocalizationUtils::ToGroupedString(_package->MaxPossibleCoins));
  const bool isBought = Frenzy().IsPurchased(), isOver = Frenzy().GetState() == WaitingForClaim;
  const bool isAllReached = Frenzy().IsAllStepsCompleted();
  _infoText->SetText(
      FastLocalize::Get(isBought && isAllReached ? "coin_frenzy_popup_info_completed" : "coin_frenzy_popup_info",
                        LocalizationUtils::ToGroupedString(_package->MaxPossibleCoins)));
  _statusText->SetText(FastLocalize::Get(isBought && (isOver || isAllReached) ? "coin_frenzy_with_purchase_progress"
                                         : isBought                           ? "coin_frenzy_with_purchase_non_progress"
                                         : _progress > _seenProgress          ? "coin_frenzy_without_purchase_progress"
                                                                     : "coin_frenzy_without_purchase_non_progress"));
  constexpr float aboveButton = -6.2f, inItsPlace = -6.65f;
  _statusText->Object().SetLocalPosition({0, isBought ? inItsPlace : aboveButton, 0});
  _purchaseButton->Object().SetActive(!isBought);
  _badge->SetActive(!isBought && !_package->BadgeText.empty());
  _badgeText->SetText(_package->BadgeText);
  _lastChance->SetActive(Frenzy().IsOnLastChance());

  // What the package brings on top of the coins, by its Kind.
  struct Extra {
    const char* Picture;
    std::string Text;
  };
  const Extra extras[] = {{"Kit/Heart", ""},
                          {"Kit/Heart", std::to_string(LifeService::MaxLifeAmount())},
                          {"Kit/BoosterBrush", ""},
                          {"Kit/BoosterClock", ""}};
  using enum CoinFrenzyPackageType;
  const bool hasExtra = _package->Kind != Default && (_package->Kind != LifeRefill || !_package->Items.empty());
  _extra->SetActive(!isBought && hasExtra);
  _extraPicture->SetSprite(Resources::Instance().Load<Sprite>(extras[size_t(_package->Kind)].Picture));
  _extraText->SetText(extras[size_t(_package->Kind)].Text);
}

void CoinFrenzyInfoDialog::OnShowAnimationCompleted() {
  DialogBase::OnShowAnimationCompleted();
  Start(ShowNews());
}
Routine CoinFrenzyInfoDialog::ShowNews() {
  if (std::exchange(_opening.IsUnlocking, false)) co_await Unlock();
  if (std::exchange(_opening.IsFirst, false)) co_await RollBy();
  if (_progress > _seenProgress) FillSteps();
}
// The close button stays enabled for players who do not want to wait.
void CoinFrenzyInfoDialog::LockInput(bool isLocked) {
  for (auto* interactable : Object().GetAllInTree<InteractableObject>()) interactable->SetBusy(isLocked);
  _closeButton->SetBusy(false);
}

// The completed steps fill one after the other, each beginning before the last one is full. All others fill together.
void CoinFrenzyInfoDialog::FillSteps() {
  LockInput(true);
  // A player who wants to go on with something else waits less.
  _filling = Sequence::Create(this).SetTimeScale(_package->Kind == CoinFrenzyPackageType::Default ? 1 : 1.3f);
  const int before = Frenzy().GetCompletedStepCount(_seenProgress), now = Frenzy().GetCompletedStepCount(_progress);
  float at = 0;
  for (int i = before; i < int(_steps.size()); ++i) {
    const Tween fill = _steps[size_t(i)]->Fill(_seenProgress, _progress);
    _filling.Insert(at, fill);
    if (i < now) at += fill.Duration() / 2;
  }
  if (now > StepsInSight && at > 0)
    _filling.CallAt(at / 5, {this, [this, now, at] {
      _area->ScrollContentToEntry(at, std::min(now, int(_steps.size()) - 1), Ease::Linear);
    }});
  _filling.OnKill({this, [this] { LockInput(false); }});
  _seenProgress = _progress;
}
// Scrolls from the last step to the first, so that the player sees what he can win.
Routine CoinFrenzyInfoDialog::RollBy() {
  constexpr float forEach = 0.1f;
  LockInput(true);
  _area->ScrollContentToBottom();
  co_await Seconds(0.1);
  const float seconds = forEach * float(_steps.size());
  _area->ScrollContentToSide(seconds, true, {}, Ease::InOutSine);
  co_await Seconds(seconds);
  LockInput(false);
}
Routine CoinFrenzyInfoDialog::Unlock() {
  const int reached = Frenzy().GetCompletedStepCount(_progress);
  if (reached > StepsInSight) _area->ScrollContentToEntry(1, std::min(reached, int(_steps.size()) - 1), Ease::Linear);
  for (size_t i = 0; i < _steps.size(); ++i) {
    const bool isSeen = IsInSight(*_steps[i]);
    _steps[i]->Unlock(isSeen);
    if (!isSeen) continue;
    AudioService::Instance().Play(AudioTag::Mission_Center_Machine_Unlock);
    co_await Seconds(double(i) / 30);  // the first ones almost together
  }
}
bool CoinFrenzyInfoDialog::IsInSight(const CoinFrenzyMissionEntry& step) const {
  const float away = std::abs(step.Object().Position().y - _area->Object().Position().y);
  return away < _area->Window().Size().y / 2;
}

// Collects the rewards to celebrate at home. In a level the counters show them at once.
void CoinFrenzyInfoDialog::Collect(const std::vector<RewardData>& claimed) {
  if (PurchaseClaimOperationsService::IsHomeOpen()) std::ranges::copy(claimed, std::back_inserter(_claimed));
}
bool CoinFrenzyInfoDialog::CloseByBackButton() {
  return _closeButton->TryClick();
}
// When the offer's time is over, this claims all steps that are reached, however far the bars have filled.
void CoinFrenzyInfoDialog::Close(bool animate) {
  if (Frenzy().GetState() == WaitingForClaim) Collect(Frenzy().ClaimAllSteps());
  DialogBase::Close(animate);
  auto claimed = RewardUtils::AggregateRewardDataList(std::exchange(_claimed, {}));
  if (claimed.size() == 1 && claimed.front().RewardType == InventoryType::Coin)
    claimed.front() = RewardUtils::TryCreateGrandCoinReward(claimed.front());
  if (!claimed.empty())
    GenericRewardFlowController::Start("Dialogs/CoinFrenzy/CoinFrenzyTotalRewardDialog", {.Rewards = claimed});
  Frenzy().OnInfoDialogClosed();
}
// If the dialog is destroyed without being closed, no rewards fly, and no counter may wait for them.
void CoinFrenzyInfoDialog::Destroyed() {
  DialogBase::Destroyed();
  _filling.Kill();
  auto* delayed = DelayedRewardService::Find();
  for (const RewardData& reward : _claimed)
    if (delayed) delayed->TakeOver(reward.RewardType, reward.Amount).Release();
}
}  // namespace game
