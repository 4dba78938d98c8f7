#include "player/InventoryService.h"

#include <algorithm>

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"
#include "backend/BackendService.h"
#include "backend/GameBackendService.h"
#include "backend/PriorityCommandService.h"
#include "backend/commands/SyncInventoryCommand.h"
#include "database/dao/InventoryDao.h"
#include "database/dao/InventoryFields.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"
#include "player/ClaimService.h"
#include "player/InventorySync.h"
#include "player/InventoryTypeUtil.h"
#include "player/LifeService.h"
#include "player/TimeService.h"
#include "player/UserService.h"
#include "system/ApplicationActionService.h"
#include "system/DevicePerformanceDetectorService.h"

namespace game {
using enum InventoryType;

namespace {
constexpr int64_t BoosterLimit = 999;
constexpr int HighestLevel = 1'000'000;  // whatever the server says
// Counters of the free time show two digits of hours, that of lives three.
constexpr int64_t UnlimitedBoosterLimit = 100 * 3600 - 1, UnlimitedLifeLimit = 1000 * 3600 - 1;

struct Pair {
  InventoryType Countable, Unlimited;
};
constexpr Pair Pairs[] = {{InventoryType::Life, UnlimitedLife},
                          {TimeBooster, UnlimitedTimeBooster},
                          {LightningBooster, UnlimitedLightningBooster}};
}  // namespace

InventoryService::InventoryService() {
  if (auto* focus = FocusService::Find())
    _focusChanged =
        focus->Subscribe({this, [this](bool focused) { OnFocusChanged(focused); }},
                         FocusChangedOrder::DatabaseServiceFocusIn, FocusChangedOrder::DatabaseServiceFocusOut);
}
static KeyPreference<std::string> StoredChecksum() {
  return {"level_info_" + std::to_string(UserService::Instance().UserId()), "",
          KeyPreference<std::string>::Write::AtOnce};
}
void InventoryService::SaveDatabaseChecksum() const {
  StoredChecksum().Set(InventoryDao::Instance().GetTableChecksum());
}
void InventoryService::OnFocusChanged(bool focused) {
  _isAsleep = !focused;
  if (!focused) return SaveDatabaseChecksum();
  const std::string before = StoredChecksum()();
  if (before.empty() || before == InventoryDao::Instance().GetTableChecksum()) return;
  LogManager::LogInfo(LogTag::Device, "Device performance updated: 1");
  DevicePerformanceDetectorService::Instance().OnDevicePerformanceChanged();
  GameAnalytics::SendDevicePerformanceData(1);
}

int64_t InventoryService::GetItemLongAmount(InventoryType type) const {
  return InventoryDao::Instance().GetInventoryLongAmount(type);
}
int InventoryService::GetItemAmount(InventoryType type) const {
  return InventoryDao::Instance().GetInventoryAmount(type);
}
InventoryItemModel InventoryService::GetItemData(InventoryType type) const {
  for (const auto& [countable, unlimited] : Pairs)
    if (type == countable || type == unlimited) return {true, GetItemAmount(countable), GetItemAmount(unlimited)};
  return {.Amount = GetItemAmount(type)};
}
int InventoryService::CurrentLevel() const {
  return std::clamp(GetItemAmount(Level), 1, HighestLevel);
}

int64_t InventoryService::GetUnlimitedLimit(InventoryType type) {
  return TimeService::Instance().CurrentTimeInSeconds() +
         (type == UnlimitedLife ? UnlimitedLifeLimit : UnlimitedBoosterLimit);
}
int64_t InventoryService::GetLimitedAmount(InventoryType type, int64_t amount, bool forced) const {
  const auto notAbove = [&](int64_t limit) { return std::min(amount, std::max(limit, GetItemLongAmount(type))); };
  if (type == InventoryType::Life) return std::min<int64_t>(amount, LifeService::MaxLifeAmount());
  if (InventoryTypeUtil::IsUnlimited(type)) return notAbove(GetUnlimitedLimit(type));
  const bool isBooster = type >= TimeBooster && type <= FreezeBooster;
  return isBooster && !forced ? notAbove(BoosterLimit) : amount;
}

void InventoryService::SetItemAmount(InventoryType type, int64_t amount, ChangeRules rules) {
  amount = std::max<int64_t>(GetLimitedAmount(type, amount, rules.Forced), 0);
  InventoryDao::Instance().SetItemAmount(type, amount, false);
  if (_isAsleep) SaveDatabaseChecksum();
  LogManager::LogInfo(LogTag::Inventory, "Amount set as {0} for inventory entry with id: {1}.", amount, int(type));
  if (auto* lives = LifeService::Find()) {  // a service that is made later reads the lives itself
    if (type == InventoryType::Life) lives->OnLifeChanged(int(amount));
    if (type == UnlimitedLife) lives->OnUnlimitedLifeChanged();
  }
  if (type == Coin) OnCoinsAmountChanged();
  if (rules.Sync) SendInventoryToBackend();
}

void InventoryService::SendInventoryToBackend() {
  if (!_syncTask.IsRunning())
    _syncTask = ScopeManager::Instance().CreateTask(ServiceScopeType::UserDataScope, SendAfterFrame());
}
Routine InventoryService::SendAfterFrame() {
  co_await EndOfFrame();
  const auto mayTell = [] { return !InventorySync::Instance().IsHomeOpening(); };
  if (!mayTell()) {
    const bool isNews = InventorySync::Instance().IsNewsOfThisPhone();
    co_await Until(mayTell);
    if (isNews) InventorySync::OnTold("");  // home has given back the life that a level has cost
  }
  if (InventorySync::IsAnythingUntold())
    SendInventoryToBackend({}, {});
  else
    PriorityCommandService::Instance().SendPayingCommands();
}

void InventoryService::SendInventoryToBackend(Callback<> onSuccess, Callback<> onFailure) {
  if (!BackendService::IsInitialized()) return onFailure();
  // This service may be gone by then: a login replaces the player's services.
  const auto onFailed = [onFailure] {
    onFailure();
    if (Find()) InventorySync::Instance().OnFailed();
  };
  auto& backend = GameBackendService::Instance();
  if (backend.IsPingNeeded) {
    const auto pings = [](const CommandGroup& group) {
      return std::ranges::count(group.Commands, pb::PING_MSG, &Command::MessageType) > 0;
    };
    // On a silent line, pings would pile up faster than they fail.
    if (std::ranges::none_of(BackendService::Instance().GetMessageQueue(), pings)) backend.Ping();
    return onFailed();
  }
  // A command that still waits for its turn will tell this change, too.
  const auto waiting = _syncCommand.lock();
  if (waiting && waiting->Id == 0 && !onSuccess && !onFailure) return;
  const auto onSynced = [onSuccess] {
    onSuccess();
    if (auto* inventory = Find()) inventory->OnInventorySynced();
  };
  const auto command =
      std::make_shared<SyncInventoryCommand>(Callback<>{&backend, onSynced}, Callback<>{&backend, onFailed});
  _syncCommand = command;
  backend.Send(command);
}
pb::InventoryMetaData InventoryService::GetInventoryMetaData() const {
  pb::InventoryMetaData data;
  const auto write = [&](const auto& fields) {
    for (const InventoryField& field : fields) (data.*field.Set)(GetItemAmount(field.Type));
  };
  write(CountedFields);
  write(ProgressFields);
  write(MemoryFields);
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  for (const InventoryField& field : UnlimitedFields)
    (data.*field.Set)(int(std::clamp<int64_t>(GetItemLongAmount(field.Type) - now, 0, INT_MAX)));
  data.set_hasseenrescuetutoriallevel(GetItemAmount(HasSeenRescueTutorialLevel) == 1);
  return data;
}
void InventoryService::UpdateInventoryFromBackend(const pb::InventoryMetaData& inventory,
                                                  const pb::InventoryMetaData& delta,
                                                  const std::map<InventoryType, int64_t>& told) {
  InventorySync::Instance().OnFullSync(inventory, told);
  // A full sync does not raise the server's number, so his other phone would never learn what only this one has told.
  const bool isUnsent = !InventorySync::Instance().IsOvertaken() && InventorySync::IsAnythingUnsent();
  auto& items = InventoryDao::Instance();
  const bool isNews = items.UpdateInventory(inventory, told), isMore = items.TryUpdateWithDeltaInventory(delta);
  if (_isAsleep) SaveDatabaseChecksum();
  InventorySync::OnTold(isNews || isMore || isUnsent ? "" : InventorySync::Snapshot());
  SendInventoryToBackend();
}

void InventoryService::AddItemAmount(InventoryType type, int amount, ChangeRules rules) {
  LogManager::LogInfo(LogTag::Inventory, "Trying to add {0} to inventory entry with id: {1}.", amount, int(type));
  int64_t base = GetItemLongAmount(type);
  if (InventoryTypeUtil::IsUnlimited(type)) base = std::max(base, TimeService::Instance().CurrentTimeInSeconds());
  SetItemAmount(type, base + amount, rules);
  ApplicationActionService::Instance().OnInventoryItemAdded(type, amount);
}

bool InventoryService::TrySpendItemAmount(InventoryType type, int amount, bool bypassUnlimited) {
  LogManager::LogInfo(LogTag::Inventory, "Trying to spend {0} from inventory entry with id: {1}.", amount, int(type));
  if (!bypassUnlimited && GetItemData(type).IsUnlimited()) return true;
  const int64_t available = GetItemLongAmount(type);
  if (available < amount) {
    LogManager::LogInfo(LogTag::Inventory,
                        "Insufficient amount of inventory entry with id: {0}. Required: {1} - Available: {2}",
                        int(type), amount, available);
    return false;
  }
  SetItemAmount(type, available - amount);
  LogManager::LogInfo(LogTag::Inventory, "Spent {0} from inventory entry with id: {1}.", amount, int(type));
  return true;
}

bool InventoryService::TryBuyWithCoins(InventoryType type, int amount, int cost, const std::string& reason) {
  if (Coins() < cost) return false;
  const auto pay = [&] {
    const JsonInventory before;
    TrySpendItemAmount(Coin, cost);
    GameAnalytics::SendInventoryChangedData({reason}, Coin, -cost, before);
  };
  ClaimService::Instance().ClaimReward({type, amount}, pay, {.Reason = ClaimReason{reason}});
  return true;
}
}  // namespace game
