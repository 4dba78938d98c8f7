/*
 * Shows a notice about missing space under the application scope's own object, so that it can
 * appear before any user data is active.
 */
#include "startup/gates/NoSpaceLeftUtils.h"

#include "engine/Failure.h"
#include "engine/scene/SceneObject.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"
#include "ui/dialogs/system/AcceptDialog.h"

namespace game {
using enum ServiceScopeType;

void NoSpaceLeftUtils::ShowPopup() {
  auto& scopes = ScopeManager::Instance();
  if (!scopes.IsScopeActive(ApplicationScope)) return;
  auto& dialog =
      Instantiate<AcceptDialog>("Dialogs/NoSpaceLeftDialog", &scopes.GetServiceScope(ApplicationScope)->ScopeObject());
  dialog.Initialize(FastLocalize::Get("no_space_left_content"), [] {
    // Checked when the callback runs, not when the dialog opens: if the user data has become
    // active by then, the game goes on.
    if (!ScopeManager::Instance().IsScopeActive(UserDataScope)) FailGame("There is no space left on the device.");
  });
}
}  // namespace game
