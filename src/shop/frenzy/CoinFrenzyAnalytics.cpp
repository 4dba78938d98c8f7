/*
 * Sends the analytics events for activating a coin frenzy, opening its dialog and claiming a step.
 * Each reads CoinFrenzyService at the moment of the call, so the moment decides what is reported.
 * The dialog and step events use the current offer's data without a check and need a current
 * offer.
 */
#include "shop/frenzy/CoinFrenzyAnalytics.h"

#include "analytics/GameAnalytics.h"
#include "shop/frenzy/CoinFrenzyService.h"

namespace game {
// `isLastChance` is handed in because the caller works it out before it marks the offer as bought.
void GameAnalytics::SendCoinFrenzyActivateEvt(const std::string& reason, bool isLastChance) {
  const auto& frenzy = CoinFrenzyService::Instance();
  Send({.Name = "CoinFrenzyActivate",
        .Value = isLastChance,
        .Text1 = frenzy.CurrentOfferId(),
        .Text2 = reason,
        .Text3 = frenzy.GetCompletedStepCount(),
        .Data = JsonBaseWithLevelInfoData()});
}
void GameAnalytics::SendCoinFrenzyDialogOpenEvt() {
  const auto& frenzy = CoinFrenzyService::Instance();
  const auto& steps = frenzy.CurrentOfferData()->Steps;
  // The number of completed steps is also the index of the next one. With 3 of 5 completed the
  // goal is that of steps[3]; with all 5 completed there is no next step and -1 is sent.
  const size_t next = size_t(frenzy.GetCompletedStepCount());
  Send({.Name = "CoinFrenzyDialogOpen",
        .Value = frenzy.IsPurchased(),
        .Text1 = frenzy.CurrentOfferId(),
        .Text2 = next,
        .Text3 = frenzy.Progress(),
        .Data = JsonBaseData().Add("coin_frenzy_info",
                                   Payload()
                                       .Add("step_count", steps.size())
                                       .Add("progress_at_step", frenzy.Progress())
                                       .Add("goal_at_step", next < steps.size() ? steps[next].Target : -1)
                                       .Add("claimable_coin_amount", frenzy.GetClaimCapableCoinAmount()))});
}
// `step` counts from 0 and must be a valid index; the event counts from 1, so step 0 is sent as 1.
void GameAnalytics::SendCoinFrenzyStepClaimEvt(int step) {
  const auto& frenzy = CoinFrenzyService::Instance();
  Send({.Name = "CoinFrenzyStepClaim",
        .Text1 = frenzy.CurrentOfferId(),
        .Text2 = step + 1,
        .Text3 = CoinFrenzyOfferData::CoinsOf(frenzy.CurrentOfferData()->Steps[size_t(step)]),
        .Data = JsonBaseWithLevelInfoData()});
}
}  // namespace game
