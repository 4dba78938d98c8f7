/*
 * Keeps the files of upcoming rescue levels up to date. On each entry to the main scene it sends
 * their names and hashes to the server, compares the answer with the files on the device and
 * downloads those that differ. One request or one run of downloads is active at a time;
 * _isRequestInFlight and _downloading guard this together. What is dropped or fails is not retried
 * here, because the next check finds the hash still different.
 */
#include "modes/rescue/feature/RescueLevelUpdateService.h"

#include <algorithm>

#include "backend/GameBackendService.h"
#include "engine/files/Files.h"
#include "engine/web/WebCall.h"
#include "foundation/app/Settings.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextParts.h"
#include "levels/data/FileService.h"
#include "modes/rescue/feature/RescueCommands.h"
#include "system/DeviceUtils.h"

namespace game {
namespace {
// Files are requested further ahead than bundles. With a threshold of 10 the amount is 15, while
// the layouts are looked up for 10 levels ahead; these layouts can only be read from files that
// have arrived.
constexpr int UpcomingRescueLevelOffset = 5;
constexpr double Timeout = 60;  // seconds for one file
// 1,048,576 bytes, the limit for the body of one file.
constexpr uint64_t MostBytes = 1 << 20;

struct RescueLevelSettings : Record {
  std::string Address;  // of the server that has the files; empty if there is none
  int Version = 1;      // of the set of files that goes with this game
  FIELDS(Record, Address, Version)
};
RescueLevelSettings ReadSettings() {
  return Settings::Section<RescueLevelSettings>("RescueLevels");
}

// Empty if the device has no such level.
std::string LocalHash(const std::string& name) {
  // A level that was not found and a file that could not be read both give the empty text, which
  // differs from any hash the server announces.
  const auto file = FileService::FindRescueLevel(name);
  const auto content = file ? ReadFile(*file) : std::nullopt;
  return content ? MD5Utils::Md5Sum(*content) : "";
}
}  // namespace

void RescueLevelUpdateService::OnMainSceneInitialize() {
  if (_isRequestInFlight)
    return LogManager::LogInfo(LogTag::RescueLevel, "A rescue level update request is already in flight.");
  // The request may be over while its files are still coming. A new check would then compare files
  // that are about to be replaced, and assign a second task to _downloading.
  if (_downloading.IsRunning())
    return LogManager::LogInfo(LogTag::RescueLevel,
                               "Rescue level downloads are still running, skipping this update check.");
  Ask();
}

void RescueLevelUpdateService::Ask() {
  auto& rescue = RescueFeatureService::Instance();
  pb::GetRescueLevelUpdatesMessage request;
  request.set_version(ReadSettings().Version);
  for (const auto& name : rescue.GetUpcomingRescueLevelNames(rescue.DownloadThreshold() + UpcomingRescueLevelOffset)) {
    auto& level = *request.add_levels();
    level.set_levelname(name);
    // The hash is empty for a level that is not on the device.
    level.set_hash(LocalHash(name));
  }
  if (request.levels().empty())
    return LogManager::LogInfo(LogTag::RescueLevel, "There are no upcoming rescue levels to update.");
  LogManager::LogInfo(LogTag::RescueLevel, "Checking rescue level updates for: {} levels from {}",
                      request.levels_size(), request.levels(0).levelname());
  const auto onChanged = [this](const pb::GetRescueLevelUpdatesResponseMessage& answer) {
    // The server's list is checked once more against the device, so a file that already has the
    // announced hash is not downloaded again. Entries without a name or hash are skipped one by
    // one and do not spoil the rest.
    std::vector<Update> updates;
    for (const auto& level : answer.changedlevels())
      if (level.levelname().empty() || level.hash().empty())
        LogManager::LogError(
            LogTag::RescueLevel,
            "Backend sent a malformed changed rescue level entry (name: '{}', hash: '{}'), skipping it.",
            level.levelname(), level.hash());
      else if (ToLowerCase(level.hash()) != LocalHash(level.levelname()))
        updates.push_back({level.levelname(), level.hash()});
    if (answer.changedlevels().empty())
      LogManager::LogInfo(LogTag::RescueLevel, "All upcoming rescue levels are already up to date.");
    else
      LogManager::LogInfo(LogTag::RescueLevel, "Downloading {0} changed rescue level(s).", updates.size());
    // The task belongs to the application scope, so it is not bound to the main scene in which the
    // check began.
    if (!updates.empty())
      _downloading =
          ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, DownloadAll(std::move(updates)));
  };
  // Set before sending, so that the callback which clears it cannot be overtaken by this line,
  // even if it ran during the call. It runs on success and on failure.
  _isRequestInFlight = true;
  GameBackendService::Instance().Send(std::make_shared<GetRescueLevelUpdatesCommand>(
      std::move(request), Callback<const pb::GetRescueLevelUpdatesResponseMessage&>{this, onChanged},
      Callback<>{this, [this] { _isRequestInFlight = false; }}));
}

// Downloads one file after another. If a hash is not what the server has announced, the old file stays.
Routine RescueLevelUpdateService::DownloadAll(std::vector<Update> updates) {
  // The settings are read once for the whole run, so all its files come from the same address and
  // version.
  const RescueLevelSettings settings = ReadSettings();
  for (const auto& [name, hash] : updates) {
    const auto file = FileService::GetUpdatedRescueLevelPath(name);
    // This concerns one file, so the others still get their turn, whereas a lost connection below
    // ends the run.
    if (!file || settings.Address.empty()) {
      LogManager::LogError(LogTag::RescueLevel, "The rescue level '{}' cannot be downloaded", name);
      continue;
    }
    if (!NetworkUtils::IsThereConnection()) {
      LogManager::LogInfo(
          LogTag::RescueLevel,
          "No connection, dropping pending rescue level download(s) from {0} on. They will be requested "
          "again on the next main scene entry.",
          name);
      co_return;
    }
    WebRequest request;
    // With version 1 the path ends in levels/v1/ and the level's name.
    request.Url = fmt::format("{}/levels/v{}/{}.rlvl", settings.Address, settings.Version, name);
    request.ConnectTimeout = request.Timeout = Timeout;
    request.MostBytes = MostBytes;
    WebCall call(std::move(request));
    co_await call.End();
    const WebResult& result = call.Result();
    // The file on the device is touched only in the last branch, when the body is not empty and
    // has the announced hash. The announced hash is put into lower case first, as in the
    // comparison that chose the file.
    if (!result.IsGood())
      LogManager::LogWarning(LogTag::RescueLevel, "Failed to download rescue level {}: {} {}", name, result.Status,
                             result.Error);
    else if (const auto found = MD5Utils::Md5Sum(result.Body); result.Body.empty() || found != ToLowerCase(hash))
      LogManager::LogError(LogTag::RescueLevel, "Rescue level update for {} discarded: hash mismatch - downloaded {}",
                           name, found);
    else if (WriteFile(*file, result.Body))
      LogManager::LogInfo(LogTag::RescueLevel, "Rescue level {} updated to hash {}", name, hash);
  }
}
}  // namespace game
