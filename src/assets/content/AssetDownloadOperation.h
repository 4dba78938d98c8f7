#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "assets/content/ContentCatalogue.h"
#include "foundation/scopes/ScopeManager.h"

namespace engine {
struct WebRequest;
}

namespace game {
// What happens to a download when its scenes are left: it goes on later, or ends.
enum class DownloadStopAction { Pause, Kill };

// When something may be downloaded.
struct DownloadRules {
  std::vector<ServiceScopeType> Boundaries = {};  // while one of these is open; always if it is empty
  DownloadStopAction StopAction = DownloadStopAction::Pause;

  bool AllowsNow() const;
};

// Brings one bundle into the cache. What has come stays on the disk while the game is elsewhere or closed, and the next
// download goes on from there.
class AssetDownloadOperation final : public RoutineOwner {
 public:
  AssetDownloadOperation(BundleLocation bundle, DownloadRules rules);
  // Calls `onComplete` once, at the end, with whether the bundle is there.
  void Execute(Callback<bool> onComplete);
  // From 0 to 1.
  float Progress() const;

 private:
  enum class End { Success, Failure, Paused };
  Routine Run(Callback<bool> onComplete);
  Routine TryDownload(StepwiseResult<End> result);
  Routine FetchChecksum();
  // Takes the whole file into the cache, if it is the right one.
  Routine Promote(StepwiseResult<End> result);
  bool IsThereEnoughSpace() const;
  WebRequest NextPart() const;
  void DeleteTempFile() const;

  const BundleLocation _bundle;
  const DownloadRules _rules;
  const std::string _address;
  const std::filesystem::path _tempFilePath;
  std::string _serverChecksum;
  bool _isAllowed = true;
  Subscription _scopeCreated;
};
}  // namespace game
