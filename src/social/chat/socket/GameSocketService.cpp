#include "social/chat/socket/GameSocketService.h"

#include <Socket/chatActionNotification.pb.h>
#include <Socket/claimCollectionGiftRequest.pb.h>
#include <Socket/claimCollectionGiftResponse.pb.h>
#include <Socket/claimGiftRequest.pb.h>
#include <Socket/claimGiftResponse.pb.h>
#include <Socket/consumeInboxRequest.pb.h>
#include <Socket/consumeInboxResponse.pb.h>
#include <Socket/getChatStatusRequest.pb.h>
#include <Socket/getChatStatusResponse.pb.h>
#include <Socket/helpLifeRequestNotification.pb.h>
#include <Socket/helpLifeRequestRequest.pb.h>
#include <Socket/helpLifeRequestResponse.pb.h>
#include <Socket/messageTypes.pb.h>
#include <Socket/requestCardRequest.pb.h>
#include <Socket/requestCardResponse.pb.h>
#include <Socket/sendCardNotification.pb.h>
#include <Socket/sendChatMessageRequest.pb.h>
#include <Socket/sendChatMessageResponse.pb.h>
#include <Socket/sendLifeRequestRequest.pb.h>
#include <Socket/sendLifeRequestResponse.pb.h>

#include "foundation/logging/LogManager.h"
#include "player/LifeService.h"
#include "protocol/Messages.h"
#include "social/chat/socket/SocketLine.h"
#include "social/chat/socket/SocketService.h"

namespace game {
namespace {
template <class Response>
void LogAnswer(const Response& response) {
  const std::string& name = Response::descriptor()->name();
  if constexpr (requires { response.status(); })
    LogManager::LogInfo(LogTag::Socket, "{} arrived with status: {}", name, response.status());
  else
    LogManager::LogInfo(LogTag::Socket, "{} arrived.", name);
}

template <class Response>
void Ask(socketpb::MessageTypes type, const google::protobuf::Message& request, Callback<const Response*> onAnswer,
         bool isHandOut = false, const Callback<bool>& onEnded = {}) {
  const auto resolve = [type, onAnswer, onEnded](int code, const std::string& data) {
    onEnded(code != SocketQuestion::NoAnswer);
    const auto response = code == 0 ? ParseMessage<Response>(data) : std::nullopt;
    if (response) {
      LogAnswer(*response);
      return onAnswer(&*response);
    }
    LogManager::LogWarning(LogTag::Socket, "Generic error occured during {} with code: {}", LogName(type),
                           code == 0 ? SocketQuestion::UnexpectedAnswer : code);
    onAnswer(nullptr);
  };
  SocketService::Instance().Ask({.Type = type,
                                 .Data = request.SerializeAsString(),
                                 .OnAnswer = {&GameSocketService::Instance(), resolve},
                                 .IsHandOut = isHandOut});
}
}  // namespace

void GameSocketService::RequestSendChatMessage(const std::string& message, Callback<bool> onEnded) {
  socketpb::SendChatMessageRequest request;
  request.set_chat(message);
  Ask<socketpb::SendChatMessageResponse>(socketpb::SEND_CHAT_MESSAGE_REQUEST, request, {}, false, onEnded);
}
void GameSocketService::RequestChatStatus(Callback<const socketpb::GetChatStatusResponse*> onAnswer) {
  Ask(socketpb::GET_CHAT_STATUS_REQUEST, socketpb::GetChatStatusRequest(), std::move(onAnswer));
}
void GameSocketService::SendLifeRequest(Callback<const socketpb::SendLifeRequestResponse*> onAnswer) {
  constexpr int threeHours = 3 * 3600 * 1000;
  socketpb::SendLifeRequestRequest request;
  request.set_maxhelpcount(LifeService::MaxLifeAmount());
  request.set_requestperiod(threeHours);
  Ask(socketpb::SEND_LIFE_REQUEST_REQUEST, request, std::move(onAnswer));
}
void GameSocketService::SendCardRequest(int cardId, int collectionId,
                                        Callback<const socketpb::RequestCardResponse*> onAnswer) {
  socketpb::RequestCardRequest request;
  request.set_cardid(cardId);
  request.set_collectionid(collectionId);
  Ask(socketpb::REQUEST_CARD_REQUEST, request, std::move(onAnswer));
}
void GameSocketService::HelpLifeRequest(int64_t targetUserId,
                                        Callback<const socketpb::HelpLifeRequestResponse*> onAnswer) {
  socketpb::HelpLifeRequestRequest request;
  request.set_targetuserid(targetUserId);
  Ask(socketpb::HELP_LIFE_REQUEST_REQUEST, request, std::move(onAnswer), true);
}
void GameSocketService::ConsumeInbox(Callback<const socketpb::ConsumeInboxResponse*> onAnswer) {
  Ask(socketpb::CONSUME_INBOX_REQUEST, socketpb::ConsumeInboxRequest(), std::move(onAnswer), true);
}
void GameSocketService::ClaimRivetPassGift(int64_t targetUserId,
                                           Callback<const socketpb::ClaimGiftResponse*> onAnswer) {
  socketpb::ClaimGiftRequest request;
  request.set_targetuserid(targetUserId);
  Ask(socketpb::CLAIM_GIFT_REQUEST, request, std::move(onAnswer));
}
void GameSocketService::ClaimCollectionGift(int64_t targetUserId, int64_t timestamp,
                                            Callback<const socketpb::ClaimCollectionGiftResponse*> onAnswer) {
  socketpb::ClaimCollectionGiftRequest request;
  request.set_targetuserid(targetUserId);
  request.set_targetmessagetimestamp(timestamp);
  Ask(socketpb::CLAIM_COLLECTION_GIFT_REQUEST, request, std::move(onAnswer));
}

void GameSocketService::ResolveServerNotification(int type, const std::string& data) {
  const auto raise = [&]<class Notification>(const Event<const Notification&>& event) {
    const auto notification = ParseMessage<Notification>(data);
    if (!notification) return LogManager::LogWarning(LogTag::Socket, "A notification cannot be read: {0}", type);
    event(*notification);
  };
  switch (type) {
    case socketpb::CHAT_ACTION_NOTIFICATION:
      return raise(OnChatActionNotificationReceive);
    case socketpb::HELP_LIFE_REQUEST_NOTIFICATION:
      return raise(OnHelpLifeRequestNotificationReceive);
    case socketpb::SEND_CARD_NOTIFICATION:
      return raise(OnHelpCardRequestNotificationReceive);
    default:
      LogManager::LogWarning(LogTag::Socket, "Unknown notification type arrived. Type: {0}",
                             LogName(socketpb::MessageTypes(type)));
  }
}
}  // namespace game
