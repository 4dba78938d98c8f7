#pragma once
#include <vector>

#include "database/dao/ProfileDao.h"
#include "foundation/scopes/Service.h"

namespace game {
// The avatars or badges that the player has won, beside those that everybody has. The server's list replaces this one
// with each full sync.
class ProfileItemDataHelperBase {
 public:
  // False if the player has the item already.
  bool TryUnlockItem(int id);
  void OnNewDataReceived(std::vector<int> unlockedIds);
  // In the order in which they were won.
  const std::vector<int>& GetUnlockedItems() const { return _unlocked; }

 protected:
  using StoredIds = const ProfileDao::Property<std::string> ProfileDao::*;
  // `type` is the server's number for this kind of item.
  ProfileItemDataHelperBase(int type, StoredIds unlocked, StoredIds notSeen)
      : _type(type), _storedUnlocked(unlocked), _storedNotSeen(notSeen), _unlocked(Read(unlocked)) {}

  static std::vector<int> Read(StoredIds ids);
  static void Store(StoredIds ids, const std::vector<int>& values);

 private:
  const int _type;
  const StoredIds _storedUnlocked, _storedNotSeen;
  std::vector<int> _unlocked;
};

class BadgeDataService final : public Service<BadgeDataService, ServiceScopeType::UserDataScope>,
                               public ProfileItemDataHelperBase {
 public:
  BadgeDataService();

  bool AreThereAnyNewBadges() const { return !ProfileDao::Instance().NotSeenBadgeIds().empty(); }
  bool IsBadgeNew(int badgeId) const;
  void SetBadgeShown(int badgeId);
  void MarkAllBadgesAsSeen();
};

class AvatarDataService final : public Service<AvatarDataService, ServiceScopeType::UserDataScope>,
                                public ProfileItemDataHelperBase {
 public:
  AvatarDataService();
};
}  // namespace game
