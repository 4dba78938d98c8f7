#pragma once
#include <cstdint>
#include <string>

#include "foundation/scopes/Service.h"

namespace card::protobuf::socket::messages {
class ChatActionNotification;
class ClaimCollectionGiftResponse;
class ClaimGiftResponse;
class ConsumeInboxResponse;
class GetChatStatusResponse;
class HelpLifeRequestNotification;
class HelpLifeRequestResponse;
class RequestCardResponse;
class SendCardNotification;
class SendLifeRequestResponse;
}  // namespace card::protobuf::socket::messages

namespace game {
namespace socketpb = card::protobuf::socket::messages;

// What a team says to each other over its line. `onAnswer` gets the server's answer, whose status is 0 if it has
// agreed, or null if none has come within some seconds. It is not called if the line is closed before.
class GameSocketService final : public Service<GameSocketService, ServiceScopeType::ApplicationScope> {
 public:
  // `onEnded` hears whether the server has answered, if only to refuse the message.
  void RequestSendChatMessage(const std::string& message, Callback<bool> onEnded = {});
  void RequestChatStatus(Callback<const socketpb::GetChatStatusResponse*> onAnswer);
  void SendLifeRequest(Callback<const socketpb::SendLifeRequestResponse*> onAnswer);
  void SendCardRequest(int cardId, int collectionId, Callback<const socketpb::RequestCardResponse*> onAnswer);
  // These two bring something that the server gives only once. So `onAnswer` gets the answer even if the line is closed
  // meanwhile, and a late one after the null.
  void HelpLifeRequest(int64_t targetUserId, Callback<const socketpb::HelpLifeRequestResponse*> onAnswer);
  void ConsumeInbox(Callback<const socketpb::ConsumeInboxResponse*> onAnswer);
  void ClaimRivetPassGift(int64_t targetUserId, Callback<const socketpb::ClaimGiftResponse*> onAnswer);
  // `timestamp` is that of the message that brought the gift.
  void ClaimCollectionGift(int64_t targetUserId, int64_t timestamp,
                           Callback<const socketpb::ClaimCollectionGiftResponse*> onAnswer);

  Event<const socketpb::ChatActionNotification&> OnChatActionNotificationReceive;
  Event<const socketpb::HelpLifeRequestNotification&> OnHelpLifeRequestNotificationReceive;
  Event<const socketpb::SendCardNotification&> OnHelpCardRequestNotificationReceive;

  // Called by SocketService for what the server tells without being asked.
  void ResolveServerNotification(int type, const std::string& data);
};
}  // namespace game
