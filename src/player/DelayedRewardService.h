#pragma once
#include <map>
#include <memory>
#include <span>

#include "player/ControllerInjectorBase.h"
#include "player/RewardData.h"

namespace game {
class DelayedRewardService;

// A share of the delayed rewards that somebody is showing to the player. Dropping it gives the share back to the
// displays, whether the reward has arrived or its flight was cut short. After the start of a level or the end of a home
// screen, which give back everything, dropping it does nothing.
class [[nodiscard]] DelayedRewardHold {
 public:
  DelayedRewardHold() = default;
  DelayedRewardHold(DelayedRewardHold&& other) noexcept = default;
  DelayedRewardHold& operator=(DelayedRewardHold&& other) noexcept;
  ~DelayedRewardHold() { Release(); }
  void Release();
  // Called when somebody else will give the share back.
  void HandOver() { _service.reset(); }

 private:
  friend class DelayedRewardService;
  DelayedRewardHold(std::weak_ptr<DelayedRewardService> service, InventoryType type, int amount)
      : _service(std::move(service)), _type(type), _amount(amount) {}
  std::weak_ptr<DelayedRewardService> _service;
  InventoryType _type{};
  int _amount = 0;
};

// Rewards that the player owns already but has not seen arrive. Displays show what is owned less what is delayed, until
// the flying coins land and take it back here. Lasts for one level or home screen.
class DelayedRewardService final
    : public ControllerInjectorBase<DelayedRewardService, ServiceScopeType::ApplicationScope> {
 public:
  int GetDelayedRewardAmount(InventoryType type) const;
  // GrandCoin counts as Coin, and MaxLife as Life.
  void IncreaseDelayedReward(InventoryType type, int amount) { Change(type, amount); }
  void DecreaseDelayedReward(InventoryType type, int amount) { Change(type, -amount); }
  void IncreaseDelayedRewards(std::span<const RewardData> rewards);
  void ClearDelayedReward(InventoryType type);
  void ClearDelayedRewards(std::span<const InventoryType> types);

  // For whoever shows the reward: delays that much until the hold is dropped.
  DelayedRewardHold Hold(InventoryType type, int amount);
  // The same for an amount that was delayed when it was granted.
  DelayedRewardHold TakeOver(InventoryType type, int amount) { return {_level, CountedAs(type), amount}; }

  // Called when the home screen closes, and nobody will see the rewards arrive that it had yet to show.
  void GiveBackAll();

  void OnLevelStart() override { Reset(); }
  void Reset() override;

  // Raised with the item and its new delayed amount.
  Event<InventoryType, int> OnDelayedRewardsChanged;

 private:
  static InventoryType CountedAs(InventoryType type) {
    return type == InventoryType::GrandCoin ? InventoryType::Coin
           : type == InventoryType::MaxLife ? InventoryType::Life
                                            : type;
  }
  void Change(InventoryType type, int by);
  std::map<InventoryType, int> _delayedRewards;
  // Owns nothing. When it is replaced or gone, holds know that everything was given back.
  std::shared_ptr<DelayedRewardService> _level{this, [](auto*) {}};
};
}  // namespace game
