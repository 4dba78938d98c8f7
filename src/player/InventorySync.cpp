#include "player/InventorySync.h"

#include <messageTypes.pb.h>

#include <sstream>

#include "backend/Command.h"
#include "backend/GameBackendService.h"
#include "backend/HomeCommands.h"
#include "backend/PriorityCommandService.h"
#include "backend/commands/SyncInventoryCommand.h"
#include "database/UserProperty.h"
#include "database/dao/InventoryDao.h"
#include "database/dao/InventoryFields.h"
#include "foundation/helpers/GrowingPause.h"
#include "foundation/scopes/Scenes.h"
#include "player/CardPacks.h"
#include "player/InventoryService.h"

namespace game {
namespace {
constexpr double PauseInSeconds = 30;
constexpr UserProperty<std::string> Told{"inventory_told"}, GivenOnce{"inventory_given_once"};
constexpr UserProperty<std::string> Sent{"inventory_sent"};  // the first snapshot that was not answered

std::string AsText(InventoryType type, int64_t amount) {
  return fmt::format("{}:{} ", int(type), amount);
}
std::vector<RewardData> AsRewards(const std::string& text) {
  std::vector<RewardData> rewards;
  std::istringstream numbers(text);
  char colon = 0;
  for (int type = 0, amount = 0; numbers >> type >> colon >> amount;) rewards.push_back({InventoryType(type), amount});
  return rewards;
}
}  // namespace

std::string InventorySync::Snapshot() {
  std::string text;
  for (const auto& [type, amount] : InventoryDao::Instance().GetAllAmounts()) text += AsText(type, amount);
  return text;
}
bool InventorySync::ArePrizesStored() {
  const auto* database = ScopeManager::FindService<DatabaseService>(ServiceScopeType::UserDataScope);
  return database && database->IsAllStored();
}
static CommandList UntoldByOthers() {
  CommandList commands;
  if (!InventorySync::ArePrizesStored()) return commands;
  for (const auto& other : Listed<InventoryCommands>::All()) other.Add(commands);
  return commands;
}
void InventorySync::AddOthers(CommandList& commands) {
  const auto tellsInventory = [](const auto& command) { return command->MessageType() == pb::SYNC_INVENTORY_MSG; };
  if (std::ranges::none_of(commands, tellsInventory)) return;
  for (const CommandList& others : {UntoldByOthers(), PriorityCommandService::Instance().PayingCommands()})
    commands.insert(commands.begin(), others.begin(), others.end());
}
bool InventorySync::TrySkip(const CommandList& commands) {
  if (commands.size() != 1 || commands.front()->MessageType() != pb::SYNC_INVENTORY_MSG || IsAnythingUntold())
    return false;
  static_cast<const SyncInventoryCommand&>(*commands.front()).OnKnown();
  PriorityCommandService::Instance().SendPayingCommands();
  return true;
}
bool InventorySync::IsAnythingUntold() {
  return Told() != Snapshot() || !Given().empty() || !UntoldByOthers().empty();
}
bool InventorySync::IsAnythingUnsent() {
  return Told() != Snapshot() && Sent() != Snapshot();
}
void InventorySync::OnSent(const std::string& snapshot) {
  if (Sent().empty()) Sent.Set(snapshot);
}
void InventorySync::OnTold(const std::string& snapshot) {
  Told.Set(snapshot);
  if (!Sent().empty()) Sent.Set("");
  if (auto* sync = Find()) sync->_failures = 0;
}
void InventorySync::ChangeUntold(const std::function<void()>& change) {
  const bool isAllTold = Told() == Snapshot(), isAllSent = Sent() == Snapshot();
  change();
  if (isAllTold) OnTold(Snapshot());
  if (isAllSent) Sent.Set(Snapshot());
}

void InventorySync::OnFailed() {
  if (_sending.IsRunning() && _failures > 0) return;
  _sending.Destroy();  // after a success, the long pause of before counts no more
  const bool wasAsked = GameBackendService::IsThereServer() && !GameBackendService::Instance().IsPingNeeded;
  const double pause = GrowingPause(PauseInSeconds, wasAsked ? _failures++ : _failures);
  _sending = ScopeManager::Instance().CreateTask(ServiceScopeType::UserDataScope, SendLater(pause));
}
Routine InventorySync::SendLater(double pause) {
  do co_await RealSeconds(pause);
  while (!GameBackendService::IsThereServer());
  InventoryService::Instance().SendInventoryToBackend();
}

void InventorySync::OnFullSync(const pb::InventoryMetaData& inventory, const std::map<InventoryType, int64_t>& told) {
  const auto isTold = [&](const InventoryField& field) {
    const auto before = told.find(field.Type);
    return (inventory.*field.Get)() == (before == told.end() ? 0 : std::min<int64_t>(before->second, INT_MAX));
  };
  // Free times are not compared, because they run on meanwhile.
  _isOvertaken = !std::ranges::all_of(CountedFields, isTold) || !std::ranges::all_of(ProgressFields, isTold) ||
                 !std::ranges::all_of(MemoryFields, isTold);
  _isHomeOpening = true;
  PriorityCommandService::Instance().OnFullSyncEnded(_isOvertaken);
}

bool InventorySync::IsHomeOpening() {
  const Scenes* scenes = Scenes::Find();
  return _isHomeOpening = _isHomeOpening && scenes && scenes->SceneChangeInProgress();
}

void InventorySync::NoteGiven(std::span<const RewardData> rewards, int marks) {
  std::string text = Given();
  for (const RewardData& reward : rewards)
    if (!reward.IsNothing()) text += AsText(reward.RewardType, reward.Amount);
  if (marks) text += AsText(InventoryType::Data, marks);
  GivenOnce.Set(text);
}
std::string InventorySync::Given() {
  return GivenOnce();
}
void InventorySync::ForgetGiven(const std::string& told) {
  const std::string all = Given();
  if (told.empty() || !all.starts_with(told)) return;
  GivenOnce.Set(all.substr(told.size()));
}
// What is granted anew stays noted until the server has heard of it from this phone.
void InventorySync::SettleGiven(const pb::InventoryMetaData& inventory, const std::string& told) const {
  if (Given().empty()) return;
  if (!_isOvertaken) return ForgetGiven(told);
  // InventoryDao::UpdateInventory has kept what was given since the request, except marks. It has also kept free times
  // for which the other phone's inventory has none. So only the rest is granted anew.
  int marks = 0;
  for (const RewardData& given : AsRewards(Given()))
    if (given.RewardType == InventoryType::Data) marks |= given.Amount;
  const auto isThere = [&](const RewardData& given) {
    const auto field = std::ranges::find(UnlimitedFields, given.RewardType, &InventoryField::Type);
    return given.RewardType == InventoryType::Data ||
           (field != std::end(UnlimitedFields) && (inventory.*field->Get)() <= 0);
  };
  std::vector<RewardData> rewards = AsRewards(told);
  std::erase_if(rewards, isThere);
  const auto mark = [marks] {
    auto& items = InventoryService::Instance();
    if (marks) items.SetItemAmount(InventoryType::Data, items.GetItemAmount(InventoryType::Data) | marks);
  };
  ClaimService::Instance().ClaimRewards(rewards, mark, {.Forced = true});
  CardPacks::Instance().LeaveOpened("");
}
}  // namespace game
