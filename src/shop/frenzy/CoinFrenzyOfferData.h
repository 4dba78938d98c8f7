#pragma once
#include "player/RewardData.h"
#include "shop/catalogue/ShopPackages.h"

namespace game {
// What the server says of a coin frenzy: coins for stars, step by step. The player sees them from the beginning, and
// gets those of all steps that he has reached once he has bought it.
struct CoinFrenzyOfferData {
  explicit CoinFrenzyOfferData(const std::string& json);

  std::string ProductId, DefaultPrice, ProductName;  // empty if it cannot be sold
  std::vector<StepRewardData> Steps;                 // empty if they cannot be used; a target counts all stars
  int LabelType = 0, LabelAmount = 0;                // of its badge
  ShopPriorities Priorities;
  int ForceOpenTry = 0;            // its dialog opens by itself after so many levels
  bool BlockSpecialOffer = false;  // no starter or special offer is sold meanwhile
  int LastChanceCoins = 0;         // if so many can be claimed, the player may still buy it when its time is over

  bool CanBeSold() const { return !ProductId.empty() && !Steps.empty(); }
  // The first reward of each step.
  static int CoinsOf(const StepRewardData& step) { return std::max(step.Rewards.front().Amount, 0); }
  // The coins of the first `steps` steps.
  int CoinsUpTo(int steps) const;
};
}  // namespace game
