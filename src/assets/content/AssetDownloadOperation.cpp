/*
 * Downloads one bundle into a partial file, checks it and moves it into the cache. Run repeats
 * TryDownload as long as it ends as Paused, and waits in between until the rules allow it again.
 * TryDownload needs enough space and the server's checksum before it asks for data, and leaves the
 * last step to Promote. The flag _isAllowed links the scenes to the download: Execute renews it
 * whenever a scope is created, and both routines watch it. The partial file carries the progress
 * across pauses.
 */
#include "assets/content/AssetDownloadOperation.h"

#include <strings.h>

#include <algorithm>

#include "analytics/DownloadRecords.h"
#include "assets/content/AssetAddressResolver.h"
#include "assets/content/AssetManagementUtils.h"
#include "engine/core/Clock.h"
#include "engine/device/CrashReporter.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/files/Workers.h"
#include "engine/web/WebCall.h"
#include "foundation/logging/LogManager.h"
#include "system/DeviceUtils.h"

namespace game {
namespace fs = std::filesystem;
static constexpr LogTag Tag = LogTag::AssetManagement;

bool DownloadRules::AllowsNow() const {
  return Boundaries.empty() ||
         std::ranges::any_of(Boundaries, [](auto scope) { return ScopeManager::Instance().IsScopeActive(scope); });
}

// The members are initialized in the order in which the class declares them. _bundle must stay
// first, because the address and the path are made from it.
AssetDownloadOperation::AssetDownloadOperation(BundleLocation bundle, DownloadRules rules)
    : _bundle(std::move(bundle)),
      _rules(std::move(rules)),
      _address(AssetAddressResolver::InternalIdTransformFunc(_bundle.InternalId)),
      _tempFilePath(AssetManagementUtils::GetCachePath(_bundle).string() + ".partial") {}

void AssetDownloadOperation::Execute(Callback<bool> onComplete) {
  // Read before the task starts, so that Run doesn't begin a download in a scene where it isn't
  // allowed.
  _isAllowed = _rules.AllowsNow();
  // Between two scenes none is open. Only the next one tells whether the download may go on.
  _scopeCreated = ScopeManager::Instance().OnScopeCreated.Subscribe(
      {this, [this](ServiceScopeType) { _isAllowed = _rules.AllowsNow(); }});
  ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, Run(std::move(onComplete)));
}

Routine AssetDownloadOperation::Run(Callback<bool> onComplete) {
  bool hasBegun = false;
  // Begins as Paused just to enter the loop. Success returns from within, and Failure leaves the
  // loop and reports false.
  for (End end = End::Paused; end == End::Paused;) {
    if (!_isAllowed) {
      LogManager::LogInfo(Tag, "Download paused. {}", _bundle.PrimaryKey);
      // A download that starts where it isn't allowed has not been interrupted yet, so nothing is
      // sent for it here.
      if (hasBegun) GameAnalytics::SendDLCData(1);
      if (_rules.StopAction == DownloadStopAction::Kill) {
        LogManager::LogInfo(Tag, "Asset download operation killed.");
        DeleteTempFile();
        // Leaves the loop while the end is still Paused, so the caller hears false.
        break;
      }
      co_await Until([this] { return _isAllowed; });
      GameAnalytics::SendDLCData(2);
      LogManager::LogInfo(Tag, "Download resumed. {}", _bundle.PrimaryKey);
    }
    hasBegun = true;
    StepwiseResult<End> tried;
    co_await TryDownload(tried);
    end = tried.Result();
    if (end == End::Success) co_return onComplete(true);  // this may destroy the operation
  }
  // Like the call above, this may destroy the operation, so no member may be used after it.
  onComplete(false);
}

Routine AssetDownloadOperation::TryDownload(StepwiseResult<End> result) {
  // Every early return below counts as a failure, because only a pause or a finished Promote sets
  // another result.
  result.SetResult(End::Failure);
  if (!IsThereEnoughSpace()) co_return;
  // The checksum is kept over pauses, so a resumed download doesn't ask for it again. Without one
  // the file could not be checked, and nothing is downloaded.
  if (_serverChecksum.empty()) co_await FetchChecksum();
  if (_serverChecksum.empty()) co_return;

  WebCall download(NextPart());
  // Wakes up for either reason: the call has ended, or a new scene doesn't allow the download.
  co_await Until([this, &download] { return download.IsDone() || !_isAllowed; });
  if (!download.IsDone()) {
    download.Abort();
    co_await download.End();  // until then it may still write
  }
  const WebResult& answer = download.Result();
  if (answer.State == WebState::Aborted) {
    result.SetResult(End::Paused);
  } else if (!answer.IsGood()) {
    if (answer.State == WebState::TimedOut)
      LogManager::LogError(Tag, "Failed to download asset bundle in time.");
    else
      LogManager::ReportError(Tag, "Failed to download asset bundle. {} {}", answer.Status, answer.Error);
    // After a failed request the next try begins at zero. An aborted one keeps its part.
    DeleteTempFile();
  } else {
    co_await Promote(result);
  }
}

bool AssetDownloadOperation::IsThereEnoughSpace() const {
  const int64_t free = AssetManagementUtils::FreeMegabytes();
  // Exactly the minimum is not enough.
  if (free > AssetManagementUtils::MinimumRequiredMemoryMbToDownload) return true;
  const std::string error = fmt::format("Not enough space to download. {}", free);
  LogManager::LogError(Tag, "{}", error);
  CrashReporter::Instance().LogEvent("NotEnoughSpaceForAssetDownload", {{"error", error}});
  return false;
}

// The MD5 of the whole file, by which a server says what it has.
Routine AssetDownloadOperation::FetchChecksum() {
  WebRequest request;
  request.Method = "HEAD";
  request.Url = _address;
  WebCall call(std::move(request));
  co_await call.End();
  if (call.Result().IsGood()) _serverChecksum = call.Result().Header("x-amz-meta-tarvo-md5");
  // The header may hold the sum in quotes, which would spoil the comparison in Promote.
  std::erase(_serverChecksum, '"');
  if (_serverChecksum.empty())
    LogManager::LogError(Tag, "Can't get checksum from header for uri {}: {} {}", _address, call.Result().Status,
                         call.Result().Error);
}

WebRequest AssetDownloadOperation::NextPart() const {
  WebRequest request;
  request.Url = _address;
  request.Timeout = 600;
  request.MostBytes = uint64_t(_bundle.BundleSize);
  request.AppendTo = _tempFilePath;
  std::error_code error;
  const auto size = fs::file_size(_tempFilePath, error);
  // Nothing has come yet, so the whole file is requested.
  if (error || size == 0) return request;
  // With 400 of 1000 bytes on the disk, "bytes=400-" asks for the other 600, which are appended. A
  // part of 1000 bytes or more has nothing left to ask for, so it is deleted and the whole file is
  // requested.
  if (size < uintmax_t(_bundle.BundleSize))
    request.Headers.emplace_back("Range", fmt::format("bytes={}-", size));
  else
    DeleteTempFile();
  return request;
}

Routine AssetDownloadOperation::Promote(StepwiseResult<End> result) {
  struct Outcome {
    std::string Checksum;
    bool IsRight = false, IsWritten = false;
  };
  // The worker gets copies and this shared outcome, so it doesn't touch the members of the
  // operation from another thread.
  const auto outcome = std::make_shared<Outcome>();
  const std::string from = _tempFilePath, to = AssetManagementUtils::GetCachePath(_bundle);
  const std::string remote = _serverChecksum, known = _bundle.Hash;
  co_await OnWorker([outcome, from, to, remote, known] {
    // A file that cannot be read counts as empty and then fails the comparison of the sums.
    const std::string content = ReadFile(from).value_or("");
    outcome->Checksum = MD5Utils::Md5Sum(content);
    const auto is = [&](const std::string& sum) { return strcasecmp(outcome->Checksum.c_str(), sum.c_str()) == 0; };
    // The server's sum shows that the file came over whole, and the catalogue's that it is the
    // version the game expects. Upper and lower case don't matter.
    outcome->IsRight = is(remote) && is(known);
    outcome->IsWritten = outcome->IsRight && WriteFile(to, content);
  });
  // Deleted whatever the outcome: a right file has been copied, and a wrong one must not be
  // continued by the next try.
  DeleteTempFile();
  if (outcome->IsWritten) {
    LogManager::LogInfo(Tag, "Download completed and saved to cache. {}", _bundle.PrimaryKey);
    result.SetResult(End::Success);
  } else if (outcome->IsRight) {
    // Here and below the result stays the Failure that TryDownload has set.
    LogManager::ReportError(Tag, "Failed to promote downloaded bundle to cache. InternalId: {}", _bundle.InternalId);
  } else {
    LogManager::ReportError(
        Tag, "Checksum verification failed. Checksum: {}. Remote Checksum: {}. In the catalogue: {}. InternalId: {}",
        outcome->Checksum, _serverChecksum, _bundle.Hash, _bundle.InternalId);
  }
}

// Read from the size of the partial file: 250 of 1000 bytes give 0.25. Without the file it is 0,
// also after the bundle has moved into the cache.
float AssetDownloadOperation::Progress() const {
  std::error_code error;
  const auto size = fs::file_size(_tempFilePath, error);
  return error ? 0 : std::min(float(size) / float(_bundle.BundleSize), 1.f);
}
void AssetDownloadOperation::DeleteTempFile() const {
  std::error_code error;
  // A file that doesn't exist is no error for remove, so this can be called at any time.
  fs::remove(_tempFilePath, error);
  if (error) LogManager::LogError(Tag, "Failed to delete temp bundle file: {}", error.message());
}
}  // namespace game
