#include "player/InventorySync.h"

#include <messageTypes.pb.h>

#include "backend/Command.h"
#include "backend/GameBackendService.h"
#include "backend/HomeCommands.h"
#include "backend/PriorityCommandService.h"
#include "database/UserProperty.h"
#include "database/dao/InventoryDao.h"
#include "database/dao/InventoryFields.h"
#include "player/InventoryService.h"

namespace game {
namespace {
constexpr double PauseInSeconds = 30;
constexpr UserProperty<std::string> Told{"inventory_told"};
}  // namespace

std::string InventorySync::Snapshot() {
  std::string text;
  for (const auto& [type, amount] : InventoryDao::Instance().GetAllAmounts())
    text += fmt::format("{}:{} ", int(type), amount);
  return text;
}
static CommandList UntoldByOthers() {
  CommandList commands;
  for (const auto& other : Listed<InventoryCommands>::All()) other.Add(commands);
  return commands;
}
void InventorySync::AddOthers(CommandList& commands) {
  const auto tellsInventory = [](const auto& command) { return command->MessageType() == pb::SYNC_INVENTORY_MSG; };
  if (std::ranges::none_of(commands, tellsInventory)) return;
  for (const CommandList& others : {UntoldByOthers(), PriorityCommandService::Instance().PayingCommands()})
    commands.insert(commands.begin(), others.begin(), others.end());
}
bool InventorySync::IsAnythingUntold() {
  return Told() != Snapshot() || !UntoldByOthers().empty();
}
void InventorySync::OnTold(const std::string& snapshot) {
  Told.Set(snapshot);
}

void InventorySync::OnFailed() {
  if (!_sending.IsRunning())
    _sending = ScopeManager::Instance().CreateTask(ServiceScopeType::UserDataScope, SendLater());
}
Routine InventorySync::SendLater() {
  do co_await RealSeconds(PauseInSeconds);
  while (!GameBackendService::IsThereServer());
  InventoryService::Instance().SendInventoryToBackend();
}

void InventorySync::OnFullSync(const pb::InventoryMetaData& inventory, const std::map<InventoryType, int64_t>& told) {
  const auto isTold = [&](const InventoryField& field) {
    const auto before = told.find(field.Type);
    return (inventory.*field.Get)() == (before == told.end() ? 0 : std::min<int64_t>(before->second, INT_MAX));
  };
  // Free times run on meanwhile.
  _isOvertaken = !std::ranges::all_of(CountedFields, isTold) || !std::ranges::all_of(ProgressFields, isTold) ||
                 !std::ranges::all_of(MemoryFields, isTold);
  PriorityCommandService::Instance().OnFullSyncEnded(_isOvertaken);
}
}  // namespace game
