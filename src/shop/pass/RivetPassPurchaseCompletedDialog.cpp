#include "shop/pass/RivetPassPurchaseCompletedDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "shop/pass/RivetPassEventService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RivetPassPurchaseCompletedDialog);

void RivetPassPurchaseCompletedDialog::Open(int bonusCoins) {
  auto& dialog = DialogService::Instance().CreateDialog<RivetPassPurchaseCompletedDialog>(
      RivetPassEventService::Instance().Protoforms().PurchaseSuccessDialog);
  for (const auto& button : {dialog._continueButton, dialog._closeButton})
    button->AssignAction({&dialog, [&dialog] { dialog.Close(); }});
  dialog._bonusBanner->SetActive(bonusCoins > 0);
  if (bonusCoins > 0) {
    dialog._bonusText->SetText(
        FastLocalize::Get("web_store_coin_bonus", LocalizationUtils::ToGroupedString(bonusCoins)));
    constexpr float room = 0.21f;
    for (const auto& below : {dialog._continueButtonContainer, dialog._infoContainer})
      below->SetLocalPosition(below->LocalPosition() - Vec3(0, room, 0));
  }
  dialog.Show();
}
}  // namespace game
