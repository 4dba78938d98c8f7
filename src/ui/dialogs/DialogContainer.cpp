#include "ui/dialogs/DialogContainer.h"

#include "engine/scene/ComponentClass.h"
#include "system/CameraService.h"
#include "ui/counters/DialogCoinPanel.h"

namespace game {
COMPONENT(DialogContainer);

void DialogContainer::Resize() {
  _topPositionFixer->SetLocalPosition({0, CameraService::Instance().GetTopPosition(true), 0});
}
}  // namespace game
