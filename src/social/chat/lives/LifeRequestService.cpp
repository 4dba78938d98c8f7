/*
 * Keeps the life requests of the team's chat, one for each asking member, and moves lives and
 * coins between the members. Help becomes known in two ways, by a notification or by the answer to
 * the player's own HelpLifeRequest, and both lead to AddHelperToRequest, which updates or removes
 * the request. If the player himself was helped, ConsumeInbox fetches the lives and TakeLives
 * stores them. The map holds weak pointers, so a request may be gone although its key is still
 * there.
 */
#include "social/chat/lives/LifeRequestService.h"

#include <Socket/consumeInboxResponse.pb.h>
#include <Socket/helpLifeRequestNotification.pb.h>
#include <Socket/helpLifeRequestResponse.pb.h>

#include "database/DatabaseHelperService.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/ForeignText.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "player/ClaimService.h"
#include "player/InboxService.h"
#include "player/TimeService.h"
#include "player/UserService.h"
#include "social/chat/lives/LifeRequestRow.h"
#include "social/chat/socket/GameSocketService.h"

namespace game {
static void UpdateMark() {
  if (auto* home = MainSceneUI::Find()) home->BottomPanel().UpdateMarks();
}

LifeRequestService::LifeRequestService() {
  _helped = GameSocketService::Instance().OnHelpLifeRequestNotificationReceive.Subscribe(
      {this, [this](const socketpb::HelpLifeRequestNotification& news) {
    LogManager::LogInfo(LogTag::Socket, "Life request help notification arrived!");
    AddHelperToRequest(news.targetuserid(), news.helperuserid());
    if (news.targetuserid() == UserService::Instance().UserId()) ConsumeInbox();
  }});
}

bool LifeRequestService::IsLifeRequestAvailable() const {
  // The next time is -1 as long as it is unknown, and since any current time is later than that,
  // it needs its own test.
  return InboxService::Instance().GetCount() <= InboxService::LifeAskLimit && _nextRequestTime != -1 &&
         TimeService::Instance().CurrentTimeInSeconds() >= _nextRequestTime;
}
void LifeRequestService::UpdateNextRequestTime(int64_t seconds) {
  _nextRequestTime = seconds;
  UpdateMark();
}

// Gives null both for a member without a request and for one whose request data no longer exists.
std::shared_ptr<TeamLifeRequestEntryData> LifeRequestService::Find(int64_t userId) const {
  const auto found = _requests.find(userId);
  return found == _requests.end() ? nullptr : found->second.lock();
}
void LifeRequestService::RegisterLifeRequestEntryData(const std::shared_ptr<TeamLifeRequestEntryData>& request) {
  const int64_t userId = request->Sender.UserId;
  // The older request's data must be destroyed, which overwriting the pointer alone would not do.
  TryRemoveLifeRequest(userId);
  _requests[userId] = request;
  UpdateMark();
}
void LifeRequestService::TryRemoveLifeRequest(int64_t userId) {
  const auto request = Find(userId);
  // Erased before DestroyData, so that a handler that comes back here finds nothing. This also
  // clears away a key whose data is already gone.
  _requests.erase(userId);
  if (!request) return;
  LogManager::LogInfo(LogTag::Social, "Removing life request entry for user with id {0}.", userId);
  request->DestroyData();
  UpdateMark();
}
int LifeRequestService::GetAvailableToHelpLifeRequestCount() const {
  return int(std::ranges::count_if(_requests, [](const auto& known) {
    const auto request = known.second.lock();
    return request && request->CanHelp();
  }));
}
void LifeRequestService::AddHelperToRequest(int64_t targetUserId, int64_t helperUserId) {
  const auto request = Find(targetUserId);
  // The same help may be told by the answer and by a notification; a helper who is listed already
  // is not counted twice.
  if (!request || std::ranges::count(request->Helpers, helperUserId)) return;
  request->Helpers.push_back(helperUserId);
  // With a MaxHelpCount of 5, the fourth helper only updates the row, while the fifth removes the
  // request.
  if (int(request->Helpers.size()) >= request->MaxHelpCount) return TryRemoveLifeRequest(targetUserId);
  request->OnDataUpdate();
  UpdateMark();
}

void LifeRequestService::HelpLifeRequest(int64_t targetUserId, Callback<bool> onAnswer) {
  const auto finish = [this, targetUserId, onAnswer](const socketpb::HelpLifeRequestResponse* answer) {
    // No answer and any status but 0 both count as failure: no coins are given and the request
    // stays as it was.
    const bool isDone = answer && answer->status() == 0;
    if (isDone) {
      ClaimService::Instance().ClaimReward({InventoryType::Coin, LifeRequestHelpRewardCoins}, [] {},
                                           {.Reason = ClaimReason{"LifeHelp"}});
      // Called before the row may vanish, because the coin flies off from there.
      onAnswer(true);
      AddHelperToRequest(targetUserId, UserService::Instance().UserId());
    } else {
      onAnswer(false);
    }
  };
  GameSocketService::Instance().HelpLifeRequest(targetUserId, {this, finish});
}

void LifeRequestService::ConsumeInbox() {
  GameSocketService::Instance().ConsumeInbox({this, [](const socketpb::ConsumeInboxResponse* inbox) {
    if (!inbox) return LogManager::LogWarning(LogTag::Inventory, "Can not consume inbox items!");
    TakeLives(*inbox);
  }});
}
// The server has handed these lives out already, so they are stored together or not at all.
void LifeRequestService::TakeLives(const socketpb::ConsumeInboxResponse& inbox) {
  // The upper limit applies to each item by itself, so an amount of 5000 adds 100 lives.
  constexpr int life = 1, most = 100;  // a damaged answer may speak of millions
  InboxDao::Instance().Write([&] {
    for (const auto& item : inbox.items()) {
      if (item.type() != life) {
        LogManager::LogWarning(LogTag::Inventory, "Can not consume inbox item with type {0} correctly!", item.type());
        // An item of an unknown type is skipped, and the lives after it are still taken.
        continue;
      }
      // The name comes from another player, so it passes through ForeignText before it is stored
      // or logged.
      const std::string sender = ForeignText::Shown(item.sendername(), ForeignText::Name);
      InboxService::Instance().AddInboxLife(std::min(item.amount(), most), InboxSourceType::TeamHelp, sender,
                                            item.senderid());
      LogManager::LogInfo(LogTag::Inventory, "Life help received from {0} - {1}.", item.senderid(), sender);
    }
  });
  if (inbox.items_size() > 0) DatabaseHelperService::SecureUserDatabase();  // nobody else has them any more
}
}  // namespace game
