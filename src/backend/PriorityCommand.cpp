#include "backend/PriorityCommand.h"

#include "backend/PriorityCommandService.h"

namespace game {
void PriorityCommand::OnBeforeSend() {
  PriorityCommandService::Instance().Register(shared_from_this());
}
void PriorityCommand::OnSuccess() {
  PriorityCommandService::Instance().Deregister(*this);
  Command::OnSuccess();
}
}  // namespace game
