#include "social/profile/ProfileItemData.h"

#include <algorithm>
#include <ranges>

#include "backend/GameBackendService.h"
#include "social/profile/ProfileCommands.h"

namespace game {
std::vector<int> ProfileItemDataHelperBase::Read(StoredIds ids) {
  std::vector<int> values;
  const std::string text = (ProfileDao::Instance().*ids)();
  for (const auto piece : std::views::split(text, ','))
    if (const auto id = ParseInt({piece.begin(), piece.end()})) values.push_back(*id);
  return values;
}
void ProfileItemDataHelperBase::Store(StoredIds ids, const std::vector<int>& values) {
  (ProfileDao::Instance().*ids).Set(fmt::to_string(fmt::join(values, ",")));
}

bool ProfileItemDataHelperBase::TryUnlockItem(int id) {
  if (std::ranges::count(_unlocked, id)) return false;
  _unlocked.push_back(id);
  // The server must hear of whatever is stored here, because its next list replaces ours.
  ProfileDao::Instance().Write([&] {
    auto notSeen = Read(_storedNotSeen);
    notSeen.push_back(id);
    Store(_storedNotSeen, notSeen);
    Store(_storedUnlocked, _unlocked);
    GameBackendService::Instance().Send(std::make_shared<ClaimProfileItemCommand>(id, pb::ProfileItemType(_type)));
  });
  return true;
}

void ProfileItemDataHelperBase::OnNewDataReceived(std::vector<int> unlockedIds) {
  _unlocked = std::move(unlockedIds);
  // What was won while the list was on its way is not in it.
  for (const int id : ClaimProfileItemCommand::ItemsToClaim(pb::ProfileItemType(_type)))
    if (!std::ranges::count(_unlocked, id)) _unlocked.push_back(id);
  Store(_storedUnlocked, _unlocked);
}

BadgeDataService::BadgeDataService()
    : ProfileItemDataHelperBase(pb::PROFILE_ITEM_TYPE_BADGE, &ProfileDao::ClaimedBadges, &ProfileDao::NotSeenBadgeIds) {
}
bool BadgeDataService::IsBadgeNew(int badgeId) const {
  return std::ranges::count(Read(&ProfileDao::NotSeenBadgeIds), badgeId);
}
void BadgeDataService::SetBadgeShown(int badgeId) {
  auto notSeen = Read(&ProfileDao::NotSeenBadgeIds);
  if (std::erase(notSeen, badgeId)) Store(&ProfileDao::NotSeenBadgeIds, notSeen);
}
void BadgeDataService::MarkAllBadgesAsSeen() {
  if (AreThereAnyNewBadges()) Store(&ProfileDao::NotSeenBadgeIds, {});
}

AvatarDataService::AvatarDataService()
    : ProfileItemDataHelperBase(pb::PROFILE_ITEM_TYPE_AVATAR, &ProfileDao::ClaimedAvatars,
                                &ProfileDao::NotSeenAvatarIds) {}
}  // namespace game
