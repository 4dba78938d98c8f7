#pragma once
#include "foundation/containers/PriorityQueue.h"
#include "foundation/scopes/Service.h"
#include "levels/dynamic/LevelBundle.h"

namespace engine {
struct WebResult;
}

namespace game {
// Downloads the levels that the server offers, the lowest ones first. What fails is not tried again: the server is
// asked after the next level anyway.
class DynamicLevelDownloadService final
    : public Service<DynamicLevelDownloadService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr int ThreadCount = 3;                     // downloads at a time
  static constexpr int MaximumLevelStoredInRamCount = 100;  // levels that have no file yet

  void OnDynamicLevelConfigReplyReceived(std::vector<DynamicLevelUrlConfigData> configs);

 private:
  struct Download {
    int LevelCount;
    Task Running;
  };
  Routine DownloadAll();
  void StartDownloads();
  bool CanStartNewDownloadProcess(const DynamicLevelUrlConfigData& config) const;
  static bool CheckIfLevelsShouldBeDownloaded(const DynamicLevelUrlConfigData& config);
  Routine DownloadLevelBundle(DynamicLevelUrlConfigData config);

  PriorityQueue<DynamicLevelUrlConfigData> _waiting;
  std::vector<Download> _active;
  Task _downloading;
  std::string _finalLoggedLevelConfig;
};
}  // namespace game
