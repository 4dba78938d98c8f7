#include "backend/PriorityCommandService.h"

#include "backend/BackendService.h"
#include "backend/GameBackendService.h"
#include "backend/PriorityCommand.h"
#include "backend/StoredCommands.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "engine/core/Clock.h"
#include "foundation/logging/LogManager.h"
#include "player/InventorySync.h"

namespace game {
namespace {
constexpr int MostRefusals = 3;

bool Contains(const CommandList& commands, const Command& wanted) {
  return std::ranges::any_of(commands, [&](const auto& command) { return command->Equals(wanted); });
}
// Claims reach the server no sooner than the prizes that they have brought.
bool ArePrizesTold() {
  return InventorySync::ArePrizesStored() && !InventorySync::IsAnythingUntold();
}
bool IsOnItsWay(const Command& command) {
  const auto& queue = BackendService::Instance().GetMessageQueue();
  return std::ranges::any_of(queue, [&](const CommandGroup& group) { return Contains(group.Commands, command); });
}
}  // namespace

// A row that this version of the game cannot read is kept, because another version may read it.
PriorityCommandService::PriorityCommandService() {
  for (const auto& row : PriorityCommandMetaDao::Instance().GetAllEntries()) {
    const auto command = MakeStoredCommand(row->Type);
    if (!command || !command->Deserialize(row->Data)) {
      LogManager::LogError(LogTag::Backend, "The stored command {} of type {} cannot be read", row->Id.value_or(-1),
                           int(row->Type));
      continue;
    }
    command->UniqueId = row->Id;
    _priorityCommands.push_back({.Command = command, .IsOvertaken = row->IsOvertaken});
  }
}

// The row's number alone does not identify a command, because numbers begin anew in the data of another player. Nor
// would the player's id help: a guest's commands keep their rows when he signs in, and then belong to that player.
auto PriorityCommandService::FindStored(const PriorityCommand& command) -> std::vector<Entry>::iterator {
  return std::ranges::find_if(_priorityCommands, [&](const Entry& entry) {
    return entry.Command->Equals(command) && entry.Command->Type() == command.Type() &&
           entry.Command->Serialize() == command.Serialize();
  });
}
auto PriorityCommandService::FindStored(const Command& command) const -> const Entry* {
  const auto found =
      std::ranges::find_if(_priorityCommands, [&](const Entry& entry) { return entry.Command->Equals(command); });
  return found == _priorityCommands.end() ? nullptr : &*found;
}
auto PriorityCommandService::FindStored(PriorityCommandType type, int64_t event) const -> const Entry* {
  const auto found = std::ranges::find_if(_priorityCommands, [&](const Entry& entry) {
    return entry.Command->Type() == type && entry.Command->PayingEvent() == event;
  });
  return found == _priorityCommands.end() ? nullptr : &*found;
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
  Entry entry{.Command = command, .StoredAt = Clock::Instance().GameTime()};
  rows.Write([&] {
    for (const Entry& older : _priorityCommands) {
      if (!isNeedless(older)) continue;
      entry.IsInFullSync |= older.IsInFullSync;
      entry.IsOvertaken |= older.IsOvertaken;
      rows.DeleteByPrimaryKey(older.Command->UniqueId);
    }
    row->IsOvertaken = entry.IsOvertaken;
    rows.InsertEntity(row);
  });
  if (!row->Id) return;  // the file is damaged, so this command is sent without being stored
  command->UniqueId = row->Id;
  std::erase_if(_priorityCommands, isNeedless);
  _priorityCommands.push_back(std::move(entry));
}

void PriorityCommandService::Deregister(const PriorityCommand& command) {
  const auto stored = FindStored(command);
  if (stored == _priorityCommands.end()) return;
  PriorityCommandMetaDao::Instance().DeleteByPrimaryKey(command.UniqueId);
  _priorityCommands.erase(stored);
}

void PriorityCommandService::InsertPriorityCommands(CommandList& commands) const {
  if (_sendsApart) return;
  const auto isPaying = [](const Entry& entry) { return entry.Command->PayingEvent() != 0; };
  // The server accepts these even from a phone that does not know yet that another one was faster.
  const auto isAlwaysHeard = [](const auto& command) {
    return command->MessageType() == pb::PING_MSG || command->MessageType() == pb::SYNC_FULL_MSG;
  };
  const bool arePrizesTold = std::ranges::any_of(_priorityCommands, isPaying) &&
                             std::ranges::none_of(commands, isAlwaysHeard) && ArePrizesTold();
  const double now = Clock::Instance().GameTime();
  const auto mayGo = [&](const Entry& entry) {
    return !isPaying(entry) || (arePrizesTold && !entry.IsOvertaken && entry.StoredAt < now);
  };
  CommandList first;
  for (const Entry& entry : _priorityCommands)
    if (mayGo(entry) && !Contains(commands, *entry.Command) && !IsOnItsWay(*entry.Command))
      first.push_back(entry.Command);
  commands.insert(commands.begin(), first.begin(), first.end());
}
CommandList PriorityCommandService::PayingCommands() const {
  CommandList commands;
  if (_sendsApart || !InventorySync::ArePrizesStored()) return commands;
  for (const Entry& entry : _priorityCommands)
    if (entry.Command->PayingEvent() && !entry.IsOvertaken && !IsOnItsWay(*entry.Command))
      commands.push_back(entry.Command);
  return commands;
}
void PriorityCommandService::SendPayingCommands() const {
  if (!GameBackendService::IsThereServer() || !BackendService::IsInitialized()) return;
  if (CommandList commands = PayingCommands(); !commands.empty())
    BackendService::Instance().AddToSendQueue({std::move(commands), {}});
}
bool PriorityCommandService::IsPaying(const Command& command) const {
  const Entry* entry = FindStored(command);
  return entry && entry->Command->PayingEvent();
}

void PriorityCommandService::OnFullSyncSent() {
  for (Entry& entry : _priorityCommands) entry.IsInFullSync = true;
}
void PriorityCommandService::OnFullSyncEnded(bool isOvertaken) {
  auto& rows = PriorityCommandMetaDao::Instance();
  for (Entry& entry : _priorityCommands) {
    if (!std::exchange(entry.IsInFullSync, false) || !isOvertaken || !entry.Command->PayingEvent()) continue;
    entry.IsOvertaken = true;
    const auto row = rows.FindByPrimaryKey(entry.Command->UniqueId);
    if (!row) continue;
    row->IsOvertaken = true;
    rows.UpdateEntity(row);
  }
}
bool PriorityCommandService::IsOvertaken(PriorityCommandType type, int64_t event) const {
  const Entry* entry = FindStored(type, event);
  return entry && entry->IsOvertaken;
}
bool PriorityCommandService::IsInDoubt(PriorityCommandType type, int64_t event) const {
  const Entry* entry = FindStored(type, event);
  return entry && (entry->IsInFullSync || entry->IsOvertaken);
}
void PriorityCommandService::SettleOvertaking(PriorityCommandType type, int64_t event) {
  if (IsOvertaken(type, event)) Deregister(*FindStored(type, event)->Command);
}
bool PriorityCommandService::IsUntold(PriorityCommandType type, int64_t event) const {
  return FindStored(type, event);
}

void PriorityCommandService::OnRequestAccepted(const CommandList& commands) {
  if (!_sendsApart || std::ranges::any_of(commands, [this](const auto& command) { return FindStored(*command); }))
    return;
  _sendsApart = std::ranges::any_of(_priorityCommands, std::logical_not(), &Entry::IsOvertaken);
  auto sendable = _priorityCommands | std::views::filter([now = Clock::Instance().GameTime()](const Entry& entry) {
    return !entry.IsOvertaken && entry.Refusals < MostRefusals &&
           (!entry.Command->PayingEvent() || (entry.StoredAt < now && ArePrizesTold()));
  });
  const auto next = std::ranges::min_element(sendable, {}, &Entry::Refusals);
  if (next != sendable.end() && !IsOnItsWay(*next->Command))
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
