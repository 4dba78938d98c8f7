#pragma once
#include "ui/ShopService.h"

namespace game {
// What others ask of the shop.
class ShopDialogService final : public ShopService {
 public:
  // From now on there is a shop.
  static void Open();

  void TriggerShopDialog(ShopTrigger trigger, PurchaseCallback onCompleted) override;
  void FillBannerRow(const BannerRow& row) override;
};
}  // namespace game
