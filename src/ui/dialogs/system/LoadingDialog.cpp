/*
 * Shows the dialog as its base does, then the animation inside it, which gets true whatever
 * `animate` says.
 */
#include "ui/dialogs/system/LoadingDialog.h"

#include "engine/scene/ComponentClass.h"
#include "ui/LoadingAnimationContainer.h"

namespace game {
COMPONENT(LoadingDialog);

void LoadingDialog::Show(bool animate, bool overlay) {
  DialogBase::Show(animate, overlay);
  _loadingAnimationContainer->Show(true);
}
}  // namespace game
