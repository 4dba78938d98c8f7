#include "shop/list/ShopDialogService.h"

#include "shop/catalogue/ShopAbPackages.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/list/ShopDialog.h"
#include "shop/list/ShopEntryBase.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/scroll/CenterAttractScrollableArea.h"
#include "ui/scroll/HorizontalDefaultScrollContent.h"

namespace game {
void ShopDialogService::Open() {
  ShopAbPackages::Instance().Initialize();
  if (!ShopService::Find())
    ScopeManager::Instance()
        .GetServiceScope(ServiceScopeType::ApplicationScope)
        ->RegisterService<ShopService>(std::make_unique<ShopDialogService>());
}

void ShopDialogService::TriggerShopDialog(ShopTrigger trigger, PurchaseCallback onCompleted) {
  DialogService::Instance().OpenDialog<ShopDialog>("Dialogs/ShopDialog", trigger, std::move(onCompleted));
}

void ShopDialogService::FillBannerRow(const BannerRow& row) {
  // Only the season pass tells the statistics which dialog it was; the others say that it was a banner.
  const ShopPlace place{.Type = row.Place, .Trigger = row.Trigger, .Price = row.Price};
  const ShopPlace placeOfPass{row.Place, row.Trigger, row.From, row.Price};
  auto* content = row.Area.Object().GetInTree<HorizontalDefaultScrollContent>();
  bool hasFlashOffer = false;
  for (const ShopEntry& entry : ShopDataService::LoadSales(place)) {
    auto& banner = Instantiate(ShopEntryBase::Original(entry), &content->Object());
    const bool isPass = entry.Package->Type == ShopPackageType::RivetPass;
    banner.Initialize(std::make_shared<ShopEntryData>(entry.Package, isPass ? placeOfPass : place, row.OnCompleted, 0));
    // The space around a banner hides the others, so that one is seen at a time.
    content->SetSpaceAround((CameraService::Instance().ScreenWidth() - banner.Frame().Size().x) / 2 + 0.2f);
    content->AddChild(banner.Frame());
    hasFlashOffer |= entry.Package->Type == ShopPackageType::FlashOffer;
    entry.OnShown();
  }
  row.Area.ScrollContentToStart();
  // A flash offer must stay in sight.
  if (!hasFlashOffer) row.Area.EnableAutoScroll();
  // The row slides in when the dialog has opened.
  SceneObject& area = row.Area.Object();
  const float height = area.LocalPosition().y;
  area.SetLocalPosition(area.LocalPosition() - Vec3(0, CameraService::Instance().ScreenHeight() / 2, 0));
  Sequence::Create(&area).Interval(0.215f).Append(
      Tween::MoveLocalTo(area, Axis::Y, height, 0.35f).SetEase(Ease::OutBack));
}
}  // namespace game
