#pragma once
#include <reportChatMessageMessage.pb.h>
#include <reportChatMessageResponseMessage.pb.h>
#include <reportUserGeneratedContentMessage.pb.h>
#include <reportUserGeneratedContentResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "social/reports/ReportableContent.h"

namespace game {
class ReportUserGeneratedContentCommand final
    : public CommandOf<pb::REPORT_USER_GENERATED_CONTENT_MSG, pb::ReportUserGeneratedContentMessage,
                       pb::ReportUserGeneratedContentResponseMessage> {
 public:
  // `onSuccess` gets the address of the page.
  ReportUserGeneratedContentCommand(UserGeneratedContentReportType type, const ReportableContentIdentifier& identifier,
                                    const std::string& content, Callback<const std::string&> onSuccess,
                                    Callback<> onFail);

 private:
  void OnReply(const Answer& answer) override { answer.status() == 0 ? _onSuccess(answer.url()) : _onFail(); }
  void OnFailure(ReplyReason) override { _onFail(); }

  const Callback<const std::string&> _onSuccess;
  const Callback<> _onFail;
};

// Reports a message in the chat of a team to the game server, without a page. It is sent four times at most.
class ReportChatMessageCommand final : public CommandOf<pb::REPORT_CHAT_MESSAGE_MSG, pb::ReportChatMessageMessage,
                                                        pb::ReportChatMessageResponseMessage> {
 public:
  ReportChatMessageCommand(int64_t userId, int64_t teamId, int64_t timestamp, int retryCount = 0);

 private:
  void OnReply(const Answer& answer) override { OnReplyReceived(answer.statuscode()); }
  void OnFailure(ReplyReason) override { OnReplyReceived(-1); }
  void OnReplyReceived(int statusCode) const;

  const int _retryCount;
};
}  // namespace game
