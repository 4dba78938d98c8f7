#include "player/InboxService.h"

#include <algorithm>

#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "player/ClaimService.h"
#include "player/LifeService.h"

namespace game {
int InboxService::GetCount() const {
  return std::max(InboxDao::Instance().GetCount() - _delayedInboxLifeCount, 0);
}
void InboxService::UpdateDelayedInboxLifeCount(int by) {
  _delayedInboxLifeCount = std::max(_delayedInboxLifeCount + by, 0);
  OnLifeCountUpdated();
}

void InboxService::AddInboxLife(int amount, InboxSourceType source, std::string from, int64_t userId) {
  if (source != InboxSourceType::TeamHelp)
    amount = std::min(amount, LifeService::MaxLifeAmount() + LifeAskLimit - GetCount());
  if (amount <= 0) return;
  if (from.empty()) from = EnumName(source);
  auto& inbox = InboxDao::Instance();
  inbox.Write([&] {
    for (int i = 0; i < amount; ++i) inbox.AddEntity(from, source, userId);
  });
  LogManager::LogInfo(LogTag::Life, "Adding {0} lives from {1}.", amount, from);
  OnLifeCountUpdated();
  OnInboxEntryUpdated();
}

void InboxService::AddSpareLives(std::span<const RewardData> rewards, InboxSourceType source) {
  const auto lives = std::ranges::find(rewards, InventoryType::Life, &RewardData::RewardType);
  if (lives != rewards.end())
    AddInboxLife(lives->Amount - LifeService::Instance().GetLivesNeededToFull(), source, "", -1);
}

void InboxService::UseInboxLives(int amount) {
  auto& lives = LifeService::Instance();
  const int there = InboxDao::Instance().GetCount();
  if (there < amount)
    LogManager::LogError(LogTag::Life,
                         "Can't use lives from inbox, tried to consume {0} lives but only {1} lives exist in inbox!",
                         amount, there);
  const int used = std::min({amount, there, lives.GetLivesNeededToFull()});
  if (used > 0) ClaimService::Instance().ClaimReward({InventoryType::Life, used}, [used] { Delete(used); });
  lives.UpdateCurrentLifeStates();
  OnLifeCountUpdated();
  OnInboxEntryUpdated();
}

InboxDao::Row InboxService::RemoveById(int id) {
  auto& inbox = InboxDao::Instance();
  auto life = inbox.FindByPrimaryKey(id);
  if (!life) return nullptr;
  inbox.DeleteEntity(life);
  OnLifeCountUpdated();
  return life;
}
void InboxService::Remove(int count) {
  Delete(count);
  OnLifeCountUpdated();
}
void InboxService::Delete(int count) {
  auto& inbox = InboxDao::Instance();
  for (const auto& life : inbox.GetAllEntries())
    if (count-- > 0) inbox.DeleteEntity(life);
}
}  // namespace game
