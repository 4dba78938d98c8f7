#include "social/reports/UserGeneratedContentReportService.h"

#include "backend/GameBackendService.h"
#include "engine/device/Device.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "social/reports/ReportCommands.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/LoadingDialog.h"

namespace game {
void UserGeneratedContentReportService::ShowReportPage(UserGeneratedContentReportType type,
                                                       const ReportableContentIdentifier& identifier,
                                                       const std::string& content) {
  auto& waiting = DialogService::Instance().CreateDialog<LoadingDialog>("Dialogs/Loading/LoadingDialog");
  waiting.Show();
  const auto open = [&waiting](const std::string& url) {
    waiting.Close(false);
    Device::Instance().OpenLink(url);
  };
  const auto fail = [&waiting] {
    waiting.Close(false);
    Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
    LogManager::LogError(LogTag::Social, "Error occurred during user generated content report operation.");
  };
  GameBackendService::Instance().Send(std::make_shared<ReportUserGeneratedContentCommand>(
      type, identifier, content, Callback<const std::string&>{&waiting, open}, Callback<>{&waiting, fail}));
}
}  // namespace game
