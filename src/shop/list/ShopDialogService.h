#pragma once
#include "ui/ShopService.h"

namespace game {
// The shop as other features see it.
class ShopDialogService final : public ShopService {
 public:
  // Makes the shop available as ShopService.
  static void Open();

  void TriggerShopDialog(ShopTrigger trigger, PurchaseCallback onCompleted) override;
  void FillBannerRow(const BannerRow& row) override;
};
}  // namespace game
