#include "backend/PriorityCommandService.h"

#include "backend/BackendService.h"
#include "backend/PriorityCommand.h"
#include "backend/StoredCommands.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
constexpr int MostRefusals = 3;

bool Contains(const CommandList& commands, const Command& wanted) {
  return std::ranges::any_of(commands, [&](const auto& command) { return command->Equals(wanted); });
}
bool IsOnItsWay(const Command& command) {
  const auto& queue = BackendService::Instance().GetMessageQueue();
  return std::ranges::any_of(queue, [&](const CommandGroup& group) { return Contains(group.Commands, command); });
}
}  // namespace

// A row that this version cannot read stays: another one may.
PriorityCommandService::PriorityCommandService() {
  for (const auto& row : PriorityCommandMetaDao::Instance().GetAllEntries()) {
    const auto command = MakeStoredCommand(row->Type);
    if (!command || !command->Deserialize(row->Data)) {
      LogManager::LogError(LogTag::Backend, "The stored command {} of type {} cannot be read", row->Id.value_or(-1),
                           int(row->Type));
      continue;
    }
    command->UniqueId = row->Id;
    _priorityCommands.push_back({command});
  }
}

// The number alone does not do, because numbers begin anew in the data of another player. Nor does the player's id: a
// guest's commands keep their rows when he signs in, and then belong to that player.
auto PriorityCommandService::FindStored(const PriorityCommand& command) -> std::vector<Entry>::iterator {
  return std::ranges::find_if(_priorityCommands, [&](const Entry& entry) {
    return entry.Command->Equals(command) && entry.Command->Type() == command.Type() &&
           entry.Command->Serialize() == command.Serialize();
  });
}

void PriorityCommandService::Register(const std::shared_ptr<PriorityCommand>& command) {
  if (FindStored(*command) != _priorityCommands.end()) return;
  const auto isNeedless = [&](const Entry& older) {
    return older.Command->Type() == command->Type() && command->CanOverride(*older.Command);
  };
  auto& rows = PriorityCommandMetaDao::Instance();
  const auto row = std::make_shared<PriorityCommandMetaEntity>();
  row->Type = command->Type();
  row->Data = command->Serialize();
  rows.Write([&] {
    for (const Entry& older : _priorityCommands)
      if (isNeedless(older)) rows.DeleteByPrimaryKey(older.Command->UniqueId);
    rows.InsertEntity(row);
  });
  if (!row->Id) return;  // the file is damaged: this one is sent like any other command
  command->UniqueId = row->Id;
  std::erase_if(_priorityCommands, isNeedless);
  _priorityCommands.push_back({command});
}

void PriorityCommandService::Deregister(const PriorityCommand& command) {
  const auto stored = FindStored(command);
  if (stored == _priorityCommands.end()) return;
  PriorityCommandMetaDao::Instance().DeleteByPrimaryKey(command.UniqueId);
  _priorityCommands.erase(stored);
}

void PriorityCommandService::InsertPriorityCommands(CommandList& commands) const {
  if (_sendsApart) return;
  CommandList first;
  for (const Entry& entry : _priorityCommands)
    if (!Contains(commands, *entry.Command) && !IsOnItsWay(*entry.Command)) first.push_back(entry.Command);
  commands.insert(commands.begin(), first.begin(), first.end());
}

bool PriorityCommandService::IsStored(const Command& command) const {
  return std::ranges::any_of(_priorityCommands, [&](const Entry& entry) { return entry.Command->Equals(command); });
}

void PriorityCommandService::OnRequestAccepted(const CommandList& commands) {
  if (!_sendsApart || std::ranges::any_of(commands, [this](const auto& command) { return IsStored(*command); })) return;
  const auto next = std::ranges::min_element(_priorityCommands, {}, &Entry::Refusals);
  _sendsApart = next != _priorityCommands.end();
  if (_sendsApart && next->Refusals < MostRefusals && !IsOnItsWay(*next->Command))
    BackendService::Instance().AddToSendQueue({{next->Command}, {}});
}

void PriorityCommandService::OnRequestRefused(const CommandList& commands) {
  for (Entry& entry : _priorityCommands) {
    if (!Contains(commands, *entry.Command)) continue;
    _sendsApart = true;
    if (commands.size() == 1 && ++entry.Refusals == MostRefusals)
      LogManager::ReportError(LogTag::Backend, "The server refuses the stored command {}: {}",
                              LogName(entry.Command->MessageType()), entry.Command->Serialize());
  }
}
}  // namespace game
