#include "startup/gates/BlockingDialogs.h"

#include "engine/scene/ComponentClass.h"
#include "ui/dialogs/ModalBackdropService.h"

namespace game {
COMPONENT(CountryRestrictionDialog);
COMPONENT(FullBannedDialog);

void BlockingDialog::Show(bool animate, bool overlay) {
  DialogBase::Show(animate, overlay);
  // Above all scenes, and just below the loading screen.
  ModalBackdropService::Instance().SetSorting(SortingLayer::Loading, -10);
}
}  // namespace game
