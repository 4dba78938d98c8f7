#include "levels/dialogs/EventBottomDialogService.h"

#include "foundation/logging/LogManager.h"
#include "levels/dialogs/BottomDialogSectionBase.h"
#include "levels/dialogs/DialogSlots.h"
#include "ui/dialogs/DialogService.h"

namespace game {
void EventBottomDialogService::RegisterDialog(DialogBase& dialog, float dialogHeight) {
  // A dialog that has just been closed exists until the frame ends, but the new one was not opened above it.
  if (_registeredDialog && DialogService::Instance().PreviousDialog() == _registeredDialog.Get())
    return LogManager::LogError(LogTag::Dialog, "Event bottom section register error!");
  _registeredDialog = &dialog;
  const auto& all = Listed<BottomDialogSection>::All();
  const auto active = std::ranges::find_if(all, [](const auto& section) { return section.CanShow(); });
  const char* path = active == all.end() ? nullptr : active->Template();
  if (!path) return;
  _bottomSection = &Instantiate<BottomDialogSectionBase>(path, &dialog.Object());
  _bottomSection->Initialize(dialogHeight);
}
void EventBottomDialogService::TryPlayShowAnimation(float delay) {
  if (_bottomSection) _bottomSection->PlayShowAnimation(delay);
}
void EventBottomDialogService::CloseRegisteredDialog() {
  if (_registeredDialog) _registeredDialog->Close();
}
}  // namespace game
