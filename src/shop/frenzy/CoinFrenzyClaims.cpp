// What a coin frenzy sells, how it pays its steps, and when it is over.
#include <algorithm>

#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "player/LifeService.h"
#include "player/PaidClaims.h"
#include "shop/claim/PurchaseClaimOperationsService.h"
#include "shop/frenzy/CoinFrenzyAnalytics.h"
#include "shop/frenzy/CoinFrenzyCommands.h"
#include "shop/frenzy/CoinFrenzyService.h"

namespace game {
using enum CoinFrenzyOfferState;

// True when lives would bring the player nothing, either because he has them all or because they
// are unlimited.
bool CoinFrenzyService::ShouldExcludeLifeContentFromPackage() {
  const auto& lives = LifeService::Instance();
  return lives.GetLivesNeededToFull() <= 0 || lives.State() == LifeState::Unlimited;
}
std::shared_ptr<const CoinFrenzyPackage> CoinFrenzyService::TryGetCoinFrenzyPackage(ShopTrigger trigger) const {
  const auto* data = CurrentOfferData();
  if (!data || !IsOpen()) return {};
  using enum ShopTrigger;
  // These triggers come from dialogs about lives. They decide the kind of the package and whether
  // lives may be added to it.
  const bool isAboutLives = trigger == RefillPrelevel || trigger == RefillLevelRetry || trigger == RefillLifePanel ||
                            trigger == ShopTrigger::Inbox;
  auto package = std::make_shared<CoinFrenzyPackage>();
  package->Type = ShopPackageType::CoinFrenzy;
  package->Kind = isAboutLives          ? CoinFrenzyPackageType::LifeRefill
                  : trigger == TimeEGO  ? CoinFrenzyPackageType::TimeEgo
                  : trigger == SpaceEGO ? CoinFrenzyPackageType::SpaceEgo
                                        : CoinFrenzyPackageType::Default;
  package->ProductId = data->ProductId;
  package->DefaultPrice = data->DefaultPrice;
  package->AppsflyerEventName = data->ProductName;
  package->OfferId = _offerId;
  package->FreeContent = true;
  // When its time is over, only steps that are reached can pay, and the badge would promise too much.
  const bool isOver = GetState() == WaitingForClaim;
  package->MaxPossibleCoins = data->CoinsUpTo(isOver ? GetCompletedStepCount() : int(data->Steps.size()));
  package->Title = FastLocalize::Get("coin_frenzy");
  if (!isOver) package->BadgeText = BadgeUtils::GetBadgeText(BadgeLabel(data->LabelType), data->LabelAmount);
  package->EndTime = CurrentOffer()->FinishTime;
  package->Priorities = data->Priorities;
  // Only a dialog about lives adds them, and only if the player can use them. The other kinds rely
  // on FreeContent alone.
  if (isAboutLives && !ShouldExcludeLifeContentFromPackage())
    package->Items = {{InventoryType::Life, LifeService::MaxLifeAmount()}};
  return package;
}

// The payment may arrive long after the purchase began. An offer that is over reopens for the steps that were reached.
bool CoinFrenzyService::OnPurchaseCompleted(int64_t offerId) {
  const Offer offer = CoinFrenzyOfferDao::Instance().FindByPrimaryKey(offerId);
  const Meta meta = CoinFrenzyMetaDao::Instance().GetMetaEntity(int(offerId));
  // A payment for an offer other than the current one is accepted only while none is open;
  // otherwise it would push aside the offer that is running.
  if (!offer || !meta || (offerId != _offerId && IsOpen())) {
    LogManager::LogWarning(LogTag::CoinFrenzy, "Cannot process purchase completed: Offer {} is not the player's",
                           offerId);
    return false;
  }
  // Must come before the checks below: they take no offer id and ask about the current offer,
  // which until now may have been another one.
  SetOffer(offer);
  // With no time left and no step to claim there is nothing to reopen the offer for, so this
  // returns before the meta is changed.
  if (RemainingTime() <= 0 && GetClaimableStepCount() == 0) return false;
  // Read before the meta changes, so that the event tells the situation in which the payment
  // arrived.
  const bool isLastChance = IsOnLastChance();
  meta->IsPurchased = true;
  meta->IsOfferFinished = false;
  StoreAndSend(meta);
  // If no purchase is under way in _buyingFor, the reason is sent as "Retry".
  GameAnalytics::SendCoinFrenzyActivateEvt(_buyingFor.value_or("Retry"), isLastChance);
  OnChanged();
  return true;
}

// Pays one step if it is among the reached ones. An empty result means that nothing was paid, and
// then no event is sent.
std::vector<RewardData> CoinFrenzyService::ClaimStep(int step) {
  const auto reached = ReachedSteps();
  if (!std::ranges::count(reached, step)) return {};
  const auto claimed = Claim({step}, {"CoinFrenzyStepClaim", step + 1});
  if (!claimed.empty()) GameAnalytics::SendCoinFrenzyStepClaimEvt(step);
  return claimed;
}
// Passes 0 as the number of the reason. ClaimStep passes the step plus one, so 0 can't be mistaken
// for a single step.
std::vector<RewardData> CoinFrenzyService::ClaimAllSteps() {
  LogManager::LogInfo(LogTag::CoinFrenzy, "Starting Coin Frenzy force claim flow.");
  return Claim(ReachedSteps(), {"CoinFrenzyForceClaim", 0});
}
std::vector<RewardData> CoinFrenzyService::Claim(const std::vector<int>& steps, const ClaimReason& reason) {
  // Nothing is paid before the purchase, nor while a command for this offer is in doubt.
  // FinishOffer waits for the same doubt to end.
  if (steps.empty() || !IsPurchased() || SetCoinFrenzyInfoCommand::IsInDoubt(_offerId)) return {};
  std::vector<RewardData> rewards;
  for (const int step : steps)
    std::ranges::remove_copy_if(CurrentOfferData()->Steps[size_t(step)].Rewards, std::back_inserter(rewards),
                                &RewardData::IsNothing);
  const Meta meta = CurrentMeta();
  // Handed to ClaimRewards and not run here. It captures local variables by reference, so it must
  // run before ClaimRewards returns.
  const auto mark = [&] {
    // Bits are added to the claim state, so steps claimed earlier keep theirs.
    for (const int step : steps) meta->ClaimState |= BitOf(step);
    Paid(meta->Id).Keep(meta->ClaimState);
    StoreAndSend(meta);
  };
  ClaimService::Instance().ClaimRewards(
      rewards, mark,
      {.Reason = reason, .Forced = true, .IsSeenArriving = PurchaseClaimOperationsService::IsHomeOpen()});
  OnChanged();
  return rewards;
}

void CoinFrenzyService::SetTutorialAsShown() {
  const Meta meta = CurrentMeta();
  // Once the tutorial has been marked as shown, further calls store and send nothing.
  if (!meta || !meta->IsWaitingForTutorial) return;
  meta->IsWaitingForTutorial = false;
  StoreAndSend(meta);
  OnChanged();
}
void CoinFrenzyService::OnInfoDialogShown() {
  // The state is read before the flags below change, so it describes what the player sees on
  // opening. A current offer is required.
  const auto state = GetState();
  const Meta meta = CurrentMeta();
  meta->HasSeenInfoDialog = true;
  // Once true it stays true. Opening the dialog while the offer still runs doesn't count as seeing
  // the result.
  meta->HasSeenResultDialog |= state == WaitingForClaim || state == Completed;
  meta->LastSeenProgress = meta->Progress;
  Store(meta);
  _isInfoDialogSeen = true;
  GameAnalytics::SendCoinFrenzyDialogOpenEvt();
  OnChanged();
}
// Finishes the offer on closing, either because its time is surely over or because it was bought
// and each step is completed and claimed. While _buyingFor is set the offer is kept, since a
// payment for it may still come.
void CoinFrenzyService::OnInfoDialogClosed() {
  const auto state = GetState();
  const bool isOver = (state == WaitingForClaim || state == WaitingForFinish) && IsSurelyOver();
  const bool isAllClaimed = IsPurchased() && IsAllStepsCompleted() && GetClaimableStepCount() == 0;
  if (!_buyingFor && (isOver || isAllClaimed)) FinishOffer();
  OnChanged();
}
// Not final: OnPurchaseCompleted clears IsOfferFinished again if a late payment finds time left or
// steps to claim.
void CoinFrenzyService::FinishOffer() {
  const Meta meta = CurrentMeta();
  if (!meta || SetCoinFrenzyInfoCommand::IsInDoubt(_offerId)) return;
  meta->IsOfferFinished = true;
  StoreAndSend(meta);
  OnChanged();
}
}  // namespace game
