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

// What a team says to each other over its line. Whoever asks gets the server's answer, whose status is 0 where it has
// agreed, or null where none has come within some seconds. He hears nothing once the line was closed.
class GameSocketService final : public Service<GameSocketService, ServiceScopeType::ApplicationScope> {
 public:
  void RequestSendChatMessage(const std::string& message);
  void RequestChatStatus(Callback<const socketpb::GetChatStatusResponse*> onAnswer);
  void SendLifeRequest(Callback<const socketpb::SendLifeRequestResponse*> onAnswer);
  void SendCardRequest(int cardId, int collectionId, Callback<const socketpb::RequestCardResponse*> onAnswer);
  // These two bring something, and only once. Their answer therefore comes even when the line is closed meanwhile, and
  // a late one after the null.
  void HelpLifeRequest(int64_t targetUserId, Callback<const socketpb::HelpLifeRequestResponse*> onAnswer);
  void ConsumeInbox(Callback<const socketpb::ConsumeInboxResponse*> onAnswer);
  void ClaimRivetPassGift(int64_t targetUserId, Callback<const socketpb::ClaimGiftResponse*> onAnswer);
  // `timestamp` is that of the message that brought the gift.
  void ClaimCollectionGift(int64_t targetUserId, int64_t timestamp,
                           Callback<const socketpb::ClaimCollectionGiftResponse*> onAnswer);

  Event<const socketpb::ChatActionNotification&> OnChatActionNotificationReceive;
  Event<const socketpb::HelpLifeRequestNotification&> OnHelpLifeRequestNotificationReceive;
  Event<const socketpb::SendCardNotification&> OnHelpCardRequestNotificationReceive;

  // For the line.
  void ResolveServerNotification(int type, const std::string& data);
};
}  // namespace game
