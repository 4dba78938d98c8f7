#include "backend/PriorityCommand.h"

#include "backend/PriorityCommandService.h"

namespace game {
void PriorityCommand::OnBeforeSend() {
  PriorityCommandService::Instance().Register(shared_from_this());
}
void PriorityCommand::OnAccepted() {
  PriorityCommandService::Instance().Deregister(*this);
}
}  // namespace game
