// What members write, and who comes and goes.
#include <teamMemberData.pb.h>

#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/ForeignText.h"
#include "foundation/texts/InvisibleCharacterUtils.h"
#include "player/UserService.h"
#include "social/chat/ChatAction.h"
#include "social/chat/TeamChatView.h"
#include "social/chat/blocking/UserChatBlockService.h"
#include "social/chat/messages/MessageRows.h"
#include "social/chat/wordfilter/BadWordFilterService.h"
#include "social/teams/SocialService.h"

namespace game {
namespace {
void ShowMessage(TeamChatView& chat, const ServerJson& action, bool receivedNow) {
  const int64_t player = UserService::Instance().UserId(), writer = action["uid"].Long();
  if (UserChatBlockService::Instance().IsUserChatBlocked(writer)) return;
  const auto reporters = action["reporters"].Elements();
  if (std::ranges::any_of(reporters, [&](const ServerJson& reporter) { return reporter.Long() == player; }))
    return LogManager::LogInfo(LogTag::Social,
                               "Chat message reported by player, will not show entry of it. Timestamp: {}",
                               action["timestamp"].Long());
  const std::string text = action["data"].Text();
  const bool isFine = writer == player ? InvisibleCharacterUtils::GetVisibleLength(text) > 0
                                       : BadWordFilterService::Instance().IsMessageValid(text, false);
  if (isFine) AddChatMessage(chat, ChatSender::Of(action), text, action["timestamp"].Long(), receivedNow);
}

void ShowLine(TeamChatView& chat, std::string text, bool receivedNow) {
  chat.AddEntry(*TeamChatView::Row<TeamBroadcastMessageEntryView>("TeamBroadcastMessageEntry"),
                std::make_shared<TeamBroadcastMessageEntryData>(std::move(text)), receivedNow, Direction::Up);
}
std::string NameOf(int64_t userId, const ServerJson& name) {
  const pb::TeamMemberData* member = SocialService::Instance().FindMember(userId);
  return member ? member->nickname() : ForeignText::Shown(name.Text(), ForeignText::Name);
}
// When the player himself leaves or is kicked, the chat shows nothing, because the page replaces it.
bool IsOwnEnd(int64_t userId, bool receivedNow, SocialService::LeaveReason reason) {
  if (!receivedNow || userId != UserService::Instance().UserId()) return false;
  LogManager::LogInfo(LogTag::Social, "{}",
                      reason == SocialService::LeaveReason::Kick ? "Received team kick message for current user!"
                                                                 : "Received team leave message for current user!");
  SocialService::Instance().TriggerTeamLeaveActions(reason);
  SocialService::Instance().UpdateSocialPageView(true);
  return true;
}
void ShowJoin(TeamChatView& chat, const ServerJson& action, bool receivedNow) {
  auto& social = SocialService::Instance();
  if (receivedNow) social.GetTeamInfo(social.TeamId());  // so that the newcomer counts as a member
  ShowLine(chat, FastLocalize::Get("team_join_broadcast", NameOf(action["uid"].Long(), action["name"])), receivedNow);
}
void ShowLeave(TeamChatView& chat, const ServerJson& action, bool receivedNow) {
  const int64_t id = action["uid"].Long();
  if (IsOwnEnd(id, receivedNow, SocialService::LeaveReason::SocialPage)) return;
  ChatFarewell::Tell(id);
  ShowLine(chat, FastLocalize::Get("team_leave_broadcast", NameOf(id, action["name"])), receivedNow);
}
void ShowKick(TeamChatView& chat, const ServerJson& action, bool receivedNow) {
  const ServerJson kicked = action["data"]["kickedMember"], kicker = action["data"]["kickerMember"];
  const int64_t id = kicked["id"].Long();
  if (IsOwnEnd(id, receivedNow, SocialService::LeaveReason::Kick)) return;
  if (id == 0) return;
  ChatFarewell::Tell(id);
  ShowLine(chat,
           FastLocalize::Get("team_kick_broadcast", ForeignText::Shown(kicked["name"].Text(), ForeignText::Name),
                             ForeignText::Shown(kicker["name"].Text(), ForeignText::Name)),
           receivedNow);
}

void ShowNothing(TeamChatView&, const ServerJson&, bool) {}

const Listed<ChatAction> Actions[] = {
    Listed<ChatAction>{{ChatAction::Message, &ShowMessage}}, Listed<ChatAction>{{ChatAction::Login, &ShowNothing}},
    Listed<ChatAction>{{ChatAction::Logout, &ShowNothing}},  Listed<ChatAction>{{ChatAction::Join, &ShowJoin}},
    Listed<ChatAction>{{ChatAction::Leave, &ShowLeave}},     Listed<ChatAction>{{ChatAction::Kick, &ShowKick}}};
}  // namespace

void AddChatMessage(TeamChatView& chat, ChatSender sender, std::string_view message, int64_t timestamp,
                    bool receivedNow) {
  if (!SocialService::Instance().TeamChatEnabled()) return;
  const bool isPlayer = sender.IsPlayer;
  chat.AddEntry(*TeamChatView::Row<TeamChatMessageEntryView>(isPlayer ? "TeamChatEntryPlayer" : "TeamChatEntry"),
                std::make_shared<TeamChatMessageEntryData>(std::move(sender), message, timestamp), receivedNow,
                isPlayer ? Direction::UpRight : Direction::UpLeft);
}
}  // namespace game
