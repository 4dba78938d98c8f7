#include "abtest/services/PostPurchaseModificationAbService.h"

#include "abtest/services/AbData.h"
#include "levels/data/LevelModifierService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"

namespace game {
void PostPurchaseModificationAbService::Initialize(const std::string& data) {
  Reset();
  if (IsOneOf(data, {"", "not-available", "off", "control"})) return;
  std::vector<PostPurchaseDatum> read;
  for (const ServerJson& datum : ParseAbData(data)["data"].Elements()) {
    read.push_back({float(datum["minimum_purchase_amount"].Number()), float(datum["maximum_purchase_amount"].Number()),
                    LevelEase::FromJson(datum)});
    // If the server leaves this ratio out, the other one does not count either.
    if (datum["extra_durations_ratio"].IsMissing()) read.back().Ease.DecreaseItemRatio.clear();
  }
  _data = std::move(read);
}

// The entry whose range contains the price. A price between two ranges, or above all, takes the lower one.
const PostPurchaseModificationAbService::PostPurchaseDatum* PostPurchaseModificationAbService::FindDatum(
    float price) const {
  const PostPurchaseDatum* below = nullptr;
  for (const auto& datum : _data) {
    if (datum.MaximumPurchaseAmount >= price) return price >= datum.MinimumPurchaseAmount ? &datum : below;
    below = &datum;
  }
  return below;
}

// A level that was tried already stays as the player knows it.
void PostPurchaseModificationAbService::OnSuccessFullPurchase(float price) const {
  if (const auto* datum = FindDatum(price))
    datum->Ease.Consume(InventoryService::Instance().CurrentLevel() + (UserService::Instance().TryCount() > 0),
                        LevelModifierReason::PostPurchase);
}
}  // namespace game
