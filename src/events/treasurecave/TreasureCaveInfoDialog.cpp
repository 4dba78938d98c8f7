#include "events/treasurecave/TreasureCaveInfoDialog.h"

#include "engine/scene/ComponentClass.h"
#include "events/treasurecave/TreasureCaveInfoView.h"
#include "events/treasurecave/TreasureCavePath.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TreasureCaveInfoDialog);

void TreasureCaveInfoDialog::Initialize(TreasureCaveInfoViewData data) {
  _continueButton->Object().SetActive(!data.HasProgressed() && !data.IsLost());
  _continueButton->AssignAction({this, [this] { _view->Close(); }});
  _view->Initialize(std::move(data), {this, [this] { Close(); }});
  _view->Play();
}
void TreasureCaveInfoDialog::Show(bool, bool overlay) {
  DialogWithFpsMeter::Show(false, overlay);
}
bool TreasureCaveInfoDialog::CloseByBackButton() {
  return _view->CloseByBackButton();
}
}  // namespace game
