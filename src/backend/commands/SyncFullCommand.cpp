#include "backend/commands/SyncFullCommand.h"

#include "backend/PriorityCommandService.h"
#include "backend/ServerNews.h"
#include "database/DatabaseHelperService.h"
#include "database/dao/InventoryDao.h"
#include "database/dao/ProfileDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"
#include "player/InventoryService.h"
#include "player/InventorySync.h"
#include "player/PurchaseSign.h"

namespace game {
SyncFullCommand::SyncFullCommand(Callback<> onScopeCreated)
    : CommandOf({.UserIdBound = true}), _onScopeCreated(std::move(onScopeCreated)) {}

bool SyncFullCommand::IsFullSyncNeeded() {
  return InventoryDao::Instance().AreThereAnyOutOfSyncItems();
}

bool SyncFullCommand::IsIn(const CommandGroup& group) {
  return std::ranges::any_of(group.Commands,
                             [](const auto& command) { return command->MessageType() == pb::SYNC_FULL_MSG; });
}

void SyncFullCommand::FillLate(Request& request) const {
  *request.mutable_inventory() = InventoryService::Instance().GetInventoryMetaData();
  _told = InventoryDao::Instance().GetAllAmounts();
  _given = InventorySync::Given();
  // Another phone may have bought the same. The sign also shows whose inventory the server answers with.
  if (!_given.empty()) {
    int64_t& time = _told[InventoryType::LastLifeUsedTime];
    time = WithPurchaseSign(time);
    request.mutable_inventory()->set_lastlifeusedtime(int(time));
  }
  PriorityCommandService::Instance().OnFullSyncSent();
  _isNewPhone = UserPropertiesDao::Instance().SyncId() <= 0;
}

void SyncFullCommand::OnReply(const Answer& answer) {
  LogManager::LogInfo(LogTag::Backend, "Full sync reply arrived.");
  InventoryService::Instance().UpdateInventoryFromBackend(answer.inventory(), answer.deltainventory(), _told);
  InventorySync::Instance().SettleGiven(answer.inventory(), _given);
  // He may close the game before home is open, and his other phone would never learn what only this one has told.
  if (InventorySync::Instance().IsNewsOfThisPhone()) InventoryService::Instance().SendInventoryToBackend({}, {});

  auto& player = UserPropertiesDao::Instance();
  player.FacebookId.Set(answer.facebookid());
  player.AppleUserId.Set(answer.appleid());
  player.GoogleId.Set(answer.googleid());
  auto& profile = ProfileDao::Instance();
  // A picture that was chosen without a network stays, because the server does not know it yet. But the first picture
  // on a new phone was only picked at random.
  if (_isNewPhone || !profile.ProfileDataSyncNeeded()) {
    profile.ProfileAvatarId.Set(answer.avatarid());
    profile.ProfileFrameId.Set(answer.frameid());
    profile.ProfileBadgeId.Set(answer.badgeid());
    profile.ProfileDataSyncNeeded.Set(false);
  }
  player.NicknameChangeCount.Set(std::to_string(answer.nicknamechangecount()));
  if (player.HasKey(DatabaseHelperService::ProgressAwaited)) player.UnsetKey(DatabaseHelperService::ProgressAwaited);
  if (answer.lastlevelwontime() > player.LastLevelWonTime()) player.LastLevelWonTime.Set(answer.lastlevelwontime());

  ServerNews::Instance().Synced({answer, _onScopeCreated});
}
void SyncFullCommand::OnFailure(ReplyReason) {
  LogManager::LogError(LogTag::Backend, "Sync full message didn't get a reply!");
  if (auto* stored = PriorityCommandService::Find()) stored->OnFullSyncEnded(false);
}
}  // namespace game
