#include "social/reports/ReportCommands.h"

#include "backend/GameBackendService.h"
#include "engine/texts/Texts.h"
#include "foundation/logging/LogManager.h"
#include "player/UserService.h"

namespace game {
static std::string LanguageCode() {
  return std::string(NamesOf(Texts::Instance().Current()).Code);
}

ReportUserGeneratedContentCommand::ReportUserGeneratedContentCommand(UserGeneratedContentReportType type,
                                                                     const ReportableContentIdentifier& identifier,
                                                                     const std::string& content,
                                                                     Callback<const std::string&> onSuccess,
                                                                     Callback<> onFail)
    : _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {
  _request.set_reporttype(int(type));
  _request.set_reporteruserid(UserService::Instance().UserId());
  auto& reported = *_request.mutable_reportediddata();
  reported.set_type(int(identifier.Type));
  reported.set_userid(identifier.UserId);
  reported.set_teamid(identifier.TeamId);
  reported.set_botid(identifier.BotId);
  reported.set_timestamp(identifier.Timestamp);
  _request.set_content(content);
  _request.set_clientlanguage(LanguageCode());
}

ReportChatMessageCommand::ReportChatMessageCommand(int64_t userId, int64_t teamId, int64_t timestamp, int retryCount)
    : _retryCount(retryCount) {
  _request.set_userid(userId);
  _request.set_teamid(teamId);
  _request.set_timestamp(timestamp);
  _request.set_clientlanguage(LanguageCode());
}
void ReportChatMessageCommand::OnReplyReceived(int statusCode) const {
  constexpr int mostRetries = 3;
  const std::string report = fmt::format("{} - {} - {}", _request.userid(), _request.teamid(), _request.timestamp());
  if (statusCode >= 0)
    return LogManager::LogInfo(LogTag::Social, "Chat report for {0} successfully sent. Status code: {1}", report,
                               statusCode);
  LogManager::LogError(LogTag::Social, "Chat report for {0} could not be sent! Status code: {1}", report, statusCode);
  if (_retryCount < mostRetries)
    GameBackendService::Instance().Send(std::make_shared<ReportChatMessageCommand>(
        _request.userid(), _request.teamid(), _request.timestamp(), _retryCount + 1));
}
}  // namespace game
