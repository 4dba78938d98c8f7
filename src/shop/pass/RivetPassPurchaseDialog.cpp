#include "shop/pass/RivetPassPurchaseDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/pass/RivetPassEventService.h"
#include "ui/GoldenTextHelper.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RivetPassPurchaseDialog);

RivetPassPurchaseDialog& RivetPassPurchaseDialog::Open(ShopTrigger trigger, bool isOverlay, Callback<> onBuy) {
  auto& pass = RivetPassEventService::Instance();
  auto& dialog = DialogService::Instance().CreateDialog<RivetPassPurchaseDialog>(pass.Protoforms().PurchaseDialog);
  dialog._buyButtonInfoText->SetText(ShopDataService::GetPriceText(RivetPassPackage()));
  PassGoldenNameUtils::HandleGoldenName(*dialog._goldenName);
  dialog._timer->Initialize([] { return RivetPassEventService::Instance().RemainingTime(); }, {});
  dialog._timeTag->SetActive(trigger == ShopTrigger::TimeEGO);
  dialog._spaceTag->SetActive(trigger == ShopTrigger::SpaceEGO);
  dialog._closeButton->AssignAction({&dialog, [&dialog] { dialog.Close(); }});
  dialog._buyButton->AssignAction({&dialog, [&dialog, onBuy] {
    onBuy();
    dialog.Close();
  }});
  dialog.Show(true, isOverlay);
  return dialog;
}
}  // namespace game
