#include "levels/dynamic/DynamicLevelDownloadService.h"

#include "analytics/GameAnalytics.h"
#include "backend/BackendService.h"
#include "backend/WebRequestService.h"
#include "engine/device/CrashReporter.h"
#include "engine/files/Workers.h"
#include "engine/web/WebCall.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"
#include "levels/dynamic/DynamicLevelFileService.h"
#include "levels/dynamic/DynamicLevelService.h"
#include "levels/dynamic/DynamicLevelsErrorData.h"

namespace game {
namespace {
constexpr auto Tag = LogTag::DynamicLevel;
constexpr double Timeout = 5;  // seconds

// Only a game server on this machine has no https, and its levels may come from there as well.
bool IsAllowed(const std::string& url) {
  const std::string server = BackendService::BaseUri();
  return url.starts_with("https://") || (!server.empty() && url.starts_with(server));
}

WebRequest RequestFor(const std::string& url) {
  WebRequest request;
  request.Url = url;
  request.Headers = {{"Accept", "application/json"},
                     {"Cache-Control", "no-cache"},
                     {"X-Request-Source", fmt::format("gearloom-{}", Constants::CurrentPlatform)}};
  request.ConnectTimeout = request.Timeout = Timeout;
  request.MostBytes = LevelBundleContent::MostBytes;
  return request;
}

// Leaves out the URL's parameters: they may be signatures, and logs are sent to support.
std::string Shown(const DynamicLevelUrlConfigData& config) {
  return WebRequestService::WithoutParameters(config.Url);
}
void TellOfFailure(const DynamicLevelUrlConfigData& config, const WebResult& result) {
  const bool isAnswered = result.State == WebState::Finished;
  if (!isAnswered)
    LogManager::LogWarning(Tag, "DownloadConfig-{} - Can not download due to {} {}", Shown(config),
                           NameOf(result.State), result.Error);
  else
    LogManager::LogWarning(Tag, "DownloadConfig-{} - Can not download! Response code: {}", Shown(config),
                           result.Status);
  GameAnalytics::SendDynamicLevelsErrorData(
      config.RequestId, isAnswered ? result.Status : -1,
      isAnswered ? fmt::format("{}", result.Status) : DynamicLevelsErrorType(result),
      DynamicLevelsErrorData(config.Url, result));
}
}  // namespace

void DynamicLevelDownloadService::OnDynamicLevelConfigReplyReceived(std::vector<DynamicLevelUrlConfigData> configs) {
  for (auto& config : configs) {
    const int lowest = config.LowestLevel();
    _waiting.Enqueue(std::move(config), lowest);
  }
  if (!_downloading.IsRunning())
    _downloading = ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, DownloadAll());
}

Routine DynamicLevelDownloadService::DownloadAll() {
  for (; _waiting.Count() > 0; co_await NextFrame()) StartDownloads();
}

void DynamicLevelDownloadService::StartDownloads() {
  std::erase_if(_active, [](const Download& download) { return !download.Running.IsRunning(); });
  while (_waiting.Count() > 0 && int(_active.size()) < ThreadCount) {
    if (const auto& next = _waiting.Peek(); !CanStartNewDownloadProcess(next)) {
      if (std::exchange(_finalLoggedLevelConfig, next.Url) != next.Url)
        LogManager::LogWarning(Tag, "Too many dynamic level data stored. Need to consume them before download {}",
                               Shown(next));
      return;
    }
    DynamicLevelUrlConfigData config = _waiting.Dequeue();
    if (!CheckIfLevelsShouldBeDownloaded(config)) continue;
    const int levelCount = int(config.Levels.size());
    _active.push_back({levelCount, ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope,
                                                                       DownloadLevelBundle(std::move(config)))});
  }
}

// The levels are counted anew each time, so that a bundle with fewer of them than announced does not block others.
bool DynamicLevelDownloadService::CanStartNewDownloadProcess(const DynamicLevelUrlConfigData& config) const {
  int stored = DynamicLevelFileService::Instance().WaitingLevelCount();
  for (const Download& download : _active) stored += download.LevelCount;
  const int count = int(config.Levels.size());
  if (stored == 0 && count > MaximumLevelStoredInRamCount)
    CrashReporter::Instance().LogEvent("TooManyDynamicLevelInBundle", {});
  return stored == 0 || stored + count <= MaximumLevelStoredInRamCount;
}

bool DynamicLevelDownloadService::CheckIfLevelsShouldBeDownloaded(const DynamicLevelUrlConfigData& config) {
  std::string reasons;
  for (const auto& level : config.Levels) {
    const auto [shouldWrite, reason] = DynamicLevelService::CheckIfDynamicLevelShouldBeWritten(level);
    if (shouldWrite) return true;
    reasons.append(reason) += ' ';
  }
  LogManager::LogInfo(Tag, "Level config is decided to be not downloaded. Reasons: {}\nDetails:\n{}", reasons,
                      config.Describe());
  return false;
}

Routine DynamicLevelDownloadService::DownloadLevelBundle(DynamicLevelUrlConfigData config) {
  LogManager::LogInfo(Tag, "DownloadConfig - Starting download with\n{}", config.Describe());
  if (!IsAllowed(config.Url)) {
    LogManager::LogError(Tag, "Levels come by https only: {}", Shown(config));
    co_return;
  }
  WebCall call(RequestFor(config.Url));
  co_await call.End();
  const WebResult& result = call.Result();
  if (!result.IsGood()) co_return TellOfFailure(config, result);

  struct Outcome {
    LevelBundleContent Content;
    std::string Error;
  };
  const auto outcome = std::make_shared<Outcome>();
  co_await OnWorker(
      [outcome, config, bundle = result.Body, isZip = result.Header("Content-Type") == "application/zip"] {
    try {
      outcome->Content = LevelBundleContent::Read(config, bundle, isZip);
    } catch (const std::exception& error) {
      outcome->Error = error.what();
    }
  });
  if (outcome->Error.empty())
    LogManager::LogInfo(Tag, "DownloadConfig-{} - Bundle successfully received and parsed.", Shown(config));
  else
    LogManager::LogError(Tag, "DownloadConfig-{} - Can not parse level bundle: it {}", Shown(config), outcome->Error);
  for (const auto& fault : outcome->Content.Faults) LogManager::LogError(Tag, "{}", fault);
  DynamicLevelFileService::Instance().AddLevelsToWriteQueue(std::move(outcome->Content.Levels));
}
}  // namespace game
