/*
 * Puts an accept dialog straight on the camera's container and decides only at the tap whether the
 * game can go on.
 */
#include "ui/dialogs/system/NoSpaceLeftUtils.h"

#include "engine/Failure.h"
#include "engine/scene/SceneObject.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"
#include "system/CameraService.h"
#include "ui/dialogs/system/AcceptDialog.h"

namespace game {
using enum ServiceScopeType;

void NoSpaceLeftUtils::ShowPopup() {
  if (!ScopeManager::Instance().IsScopeActive(ApplicationScope)) return;
  SceneObject& screen = CameraService::Instance().Container();
  constexpr auto name = "NoSpaceLeftDialog";
  // Looks for the dialog of an earlier call, so that repeated calls do not stack copies.
  if (screen.Find(name)) return;
  auto& dialog = Instantiate<AcceptDialog>(std::string("Dialogs/") + name, &screen);
  dialog.Object().SetLocalPosition({0, 0, 2});  // in front of the loading screen
  dialog.Initialize(FastLocalize::Get("no_space_left_content"), [] {
    // Asked at the tap and not when the dialog opens, so data opened in the meantime keeps the
    // game running.
    if (!ScopeManager::Instance().IsScopeActive(UserDataScope)) FailGame("There is no space left on the device.");
  });
}
}  // namespace game
