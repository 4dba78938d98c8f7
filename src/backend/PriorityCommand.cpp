#include "backend/PriorityCommand.h"

#include "backend/PriorityCommandService.h"
#include "player/InventoryService.h"

namespace game {
void PriorityCommand::OnBeforeSend() {
  PriorityCommandService::Instance().Register(shared_from_this());
  if (PayingEvent()) InventoryService::Instance().SendInventoryToBackend();
}
void PriorityCommand::OnAccepted() {
  PriorityCommandService::Instance().Deregister(*this);
}
}  // namespace game
