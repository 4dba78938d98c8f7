#include "social/support/SupportGiftDialog.h"

#include <SupportGift/supportGiftsMeta.pb.h>

#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "social/support/SupportGiftService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/NoSpaceLeftUtils.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(SupportGiftDialog);

void SupportGiftDialog::Open(const pb::SupportGiftsMeta& gift) {
  DialogService::Instance().OpenDialog<SupportGiftDialog>("Dialogs/Support/SupportGiftDialog", gift);
}
void SupportGiftDialog::Initialize(const pb::SupportGiftsMeta& gift) {
  _descriptionText->SetText(SupportGiftService::GetLocalizedDescription(gift));
  const auto ended = [this](bool isGranted) {
    Close();
    if (!isGranted) Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
  };
  _claimButton->AssignAction({this, [this, gift, ended] {
    _claimButton->ShowLoading(true);
    if (SupportGiftService::Instance().ClaimSupportGift(gift, {this, ended})) return;
    Close();
    NoSpaceLeftUtils::ShowPopup();
  }});
}
}  // namespace game
