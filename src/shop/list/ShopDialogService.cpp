#include "shop/list/ShopDialogService.h"

#include "shop/catalogue/ShopDataService.h"
#include "shop/list/ShopDialog.h"
#include "shop/list/ShopEntryBase.h"
#include "ui/dialogs/DialogService.h"
#include "ui/scroll/CenterAttractScrollableArea.h"
#include "ui/scroll/HorizontalDefaultScrollContent.h"

namespace game {
void ShopDialogService::Open() {
  if (!ShopService::Find())
    ScopeManager::Instance()
        .GetServiceScope(ServiceScopeType::ApplicationScope)
        ->RegisterService<ShopService>(std::make_unique<ShopDialogService>());
}

void ShopDialogService::TriggerShopDialog(ShopTrigger trigger, PurchaseCallback onCompleted) {
  DialogService::Instance().OpenDialog<ShopDialog>("Dialogs/ShopDialog", trigger, std::move(onCompleted));
}

void ShopDialogService::FillBannerRow(const BannerRow& row) {
  const ShopPlace place{row.Place, row.Trigger, row.From, row.Price};
  auto* content = row.Area.Object().GetInTree<HorizontalDefaultScrollContent>();
  bool hasFlashOffer = false;
  for (const ShopEntry& entry : ShopDataService::LoadSales(place)) {
    auto& banner = Instantiate<ShopEntryBase>(entry.Protoform, &content->Object());
    banner.Initialize(std::make_shared<ShopEntryData>(entry.Package, place, row.OnCompleted, 0));
    content->AddChild(banner.Frame());
    hasFlashOffer |= entry.Package->Type == ShopPackageType::FlashOffer;
  }
  // What is offered just now stays in sight.
  if (!hasFlashOffer) row.Area.EnableAutoScroll();
}
}  // namespace game
