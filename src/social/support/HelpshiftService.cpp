#include "social/support/HelpshiftService.h"

#include <fmt/chrono.h>

#include "abtest/SegmentationService.h"
#include "analytics/GameAnalytics.h"
#include "backend/GameBackendService.h"
#include "backend/ServerNews.h"
#include "backend/commands/SendLogsCommand.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/device/SupportKit.h"
#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/app/Settings.h"
#include "foundation/logging/LogManager.h"
#include "player/InventoryService.h"
#include "player/InventoryUserTypeHelper.h"
#include "player/UserService.h"

namespace game {
namespace {
// The name under which the next log is uploaded. It is kept until then, because the helpers are told the name before.
const KeyPreference<std::string> LogFileName("LastLogFile");

struct SupportSettings : Record {
  std::string PlatformId, Domain;
  std::string AdminAddress;  // where our helpers look players up
  FIELDS(Record, PlatformId, Domain, AdminAddress)
};
SupportSettings Support() {
  return Settings::Section<SupportSettings>("Support");
}

const SupportKit::Options InstallOptions{{"enableInAppNotification", "no"},
                                         {"enableLogging", "no"},
                                         {"enableInboxPolling", "no"},
                                         {"enableDefaultFallbackLanguage", "yes"},
                                         {"screenOrientation", 1},  // upright
                                         {"disableEntryExitAnimations", "no"},
                                         {"notificationIcon", "icon_small"},
                                         {"largeNotificationIcon", "icon_large"}};
const SupportKit::Options ScreenOptions{{"gotoConversationAfterContactUs", "yes"},
                                        {"showSearchOnNewConversation", "yes"},
                                        {"showConversationResolutionQuestion", "no"},
                                        {"enableTypingIndicator", "yes"},
                                        {"requireEmail", "no"}};

SupportKit::Facts GetFacts() {
  const int64_t userId = UserService::Instance().UserId();
  const std::string admin = Support().AdminAddress + "/admin", user = fmt::format("{}/users/{}", admin, userId);
  const auto& inventory = InventoryService::Instance();
  const bool hasPaid = InventoryUserTypeHelper::Instance().UserTypePaid();
  SupportKit::Facts facts{
      .Named = {{"User", fmt::format("{} - {}", userId, user)},
                {"Level", std::to_string(inventory.CurrentLevel())},
                {"Try Count", std::to_string(UserPropertiesDao::Instance().FailCount())},
                {"Location", Constants::RegionName()},
                {"Coins", std::to_string(inventory.Coins())},
                {"Paying User", hasPaid ? "True" : "False"},
                {"Log File", fmt::format("{}/logs/user-log/{}/{}", admin, userId, LogFileName())},
                {"Ab Tests", user + "#tab-abtests"}},
      .Tags = SegmentationService::Instance().GetSegmentationsWithFilter(KeyPrefsUtils::HelpshiftSegmentationTags())};
  if (hasPaid) facts.Tags.insert(facts.Tags.begin(), "payer");
  return facts;
}
}  // namespace

void HelpshiftService::Initialize() {
  auto& kit = SupportKit::Instance();
  const SupportSettings settings = Support();
  kit.Start(settings.PlatformId, settings.Domain, InstallOptions);
  if (!kit.IsStarted()) return LogManager::LogInfo(LogTag::Support, "Helpshift is not set up in this build.");
  _unreadChanged = kit.UnreadChanged.Subscribe({this, [this](int count) {
    LogManager::LogInfo(LogTag::Support, "Helpshift received unread message count = {}", count);
    _unreadMessageCount = count;
    OnUnreadMessageCountChange(count);
  }});
  _conversationStarted = kit.ConversationStarted.Subscribe({this, [this] { OnConversationStarted(); }});
  auto& news = ServerNews::Instance();
  _loggedIn = news.LoggedIn.Subscribe({this, [this](const ServerNews::Login&) { Login(); }}, LoginOrder::Support);
  _refused = news.PlayerRefused.Subscribe([](bool) { SupportKit::Instance().SignOut(); });
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool focused) {
    if (focused) RequestUnreadMessageCount();
  }});
  Login();
  LogManager::LogInfo(LogTag::Support, "Helpshift installed successfully.");
  RequestUnreadMessageCount();
}
void HelpshiftService::Destroy() {
  if (!IsHelpshiftInstalled()) return;
  SupportKit::Instance().SignOut();  // the next player has letters of his own
  LogManager::LogInfo(LogTag::Support, "Helpshift user logged out.");
}
bool HelpshiftService::IsHelpshiftInstalled() const {
  return SupportKit::Instance().IsStarted();
}

// The game server has no message that would sign the id, so the kit gets no proof.
void HelpshiftService::Login() {
  const auto& user = UserService::Instance();
  if (user.UserId() == 0) return;
  const std::string nickname = user.Nickname();
  SupportKit::Instance().SignIn(std::to_string(user.UserId()), nickname.empty() ? "Player" : nickname, "");
}
void HelpshiftService::RequestUnreadMessageCount() {
  if (IsHelpshiftInstalled()) SupportKit::Instance().AskUnread();
}
void HelpshiftService::RegisterPushTokenToHelpshift(const std::string& token) {
  if (token.empty()) return;
  SupportKit::Instance().SetPushToken(token);
  LogManager::LogInfo(LogTag::Support, "Helpshift device token is registered.");
}

void HelpshiftService::ShowHelpshift() {
  if (!IsHelpshiftInstalled()) return;
  Login();
  const auto now = std::chrono::floor<std::chrono::seconds>(Clock::Instance().UtcNow());
  if (LogFileName().empty()) LogFileName.Set(fmt::format("{:%d-%m-%y_%H:%M:%S}.zip", now));
  LogManager::LogInfo(LogTag::Support, "Helpshift window showed with unread message count = {}", _unreadMessageCount);
  SupportKit::Instance().Show(_unreadMessageCount > 0, GetFacts(), ScreenOptions);
}
void HelpshiftService::OnConversationStarted() {
  LogManager::LogInfo(LogTag::Support, "Helpshift new conversation started.");
  const std::string name = LogFileName();
  const bool isPacked = LogManager::Compress();
  LogManager::LogInfo(LogTag::Support, "Helpshift upload log file. Status: {}, Name:{}", isPacked ? "True" : "False",
                      name);
  const auto arrived = [name] {
    if (LogFileName() == name) LogFileName.Delete();
  };
  if (isPacked && !name.empty())
    GameBackendService::Instance().Send(std::make_shared<SendLogsCommand>(name, "", Callback<>{this, arrived}));
  GameAnalytics::Send({.Name = "TicketSent", .Data = JsonBaseData()});
}
}  // namespace game
