#include "ui/dialogs/DialogLatecomer.h"

#include "foundation/visuals/SortingExtensions.h"
#include "ui/dialogs/DialogService.h"

namespace game {
void LiftToDialog(SceneObject& latecomer) {
  if (const auto* dialog = latecomer.GetInParents<DialogBase>())
    SortingExtensions::AddSortingOffset(latecomer,
                                        dialog->DialogSortingOrder() * DialogService::DialogMaxRendererCount);
}
}  // namespace game
