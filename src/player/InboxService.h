#pragma once
#include <cstdint>
#include <span>
#include <string>

#include "database/dao/InboxDao.h"
#include "foundation/scopes/Service.h"
#include "player/RewardData.h"

namespace game {
// Lives from team mates, chests and events, kept until the player takes them. There is room for a few more than he can
// have.
class InboxService final : public Service<InboxService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr int LifeAskLimit = 10;

  // The number of lives in the inbox, without those that still fly towards it on the screen.
  int GetCount() const;
  void UpdateDelayedInboxLifeCount(int by);
  // Called when the home screen closes, and nobody will see these lives arrive.
  void GiveBackDelayedLives() { UpdateDelayedInboxLifeCount(-_delayedInboxLifeCount); }
  InboxDao::Rows GetAllInboxEntities() const { return InboxDao::Instance().GetAllEntries(); }

  // Adds as many of these lives as there is room for, and all that team mates have sent. When the name of the sender is
  // empty, the source is shown instead.
  void AddInboxLife(int amount, InboxSourceType source, std::string from, int64_t userId);
  // Keeps the lives among these rewards for which the player has no room. Call it before he gets the rewards.
  void AddSpareLives(std::span<const RewardData> rewards, InboxSourceType source);
  // Turns the oldest ones into lives, as many as the player has room for; the others stay.
  void UseInboxLives(int amount);
  // Removes this life and returns it, for a caller who turns it into something else. Null if it is gone.
  InboxDao::Row RemoveById(int id);
  // Removes the oldest ones.
  void Remove(int count);

  Event<> OnInboxEntryUpdated, OnLifeCountUpdated;

 private:
  static void Delete(int count);
  int _delayedInboxLifeCount = 0;
};
}  // namespace game
