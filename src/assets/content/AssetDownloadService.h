#pragma once
#include <map>
#include <memory>

#include "assets/content/AssetDownloadOperation.h"
#include "foundation/scopes/Service.h"

namespace game {
// Downloads what an asset needs and what is not on the device yet. Each bundle comes once, however many wait for it.
class AssetDownloadService final : public Service<AssetDownloadService, ServiceScopeType::ApplicationScope> {
 public:
  // Calls `onComplete` once: with true when all is there, with false as soon as one bundle has failed. If no catalogue
  // knows the address, or nothing has to be downloaded, it is called before this returns.
  void DownloadAsset(const std::string& address, Callback<bool> onComplete, const DownloadRules& rules = {});
  // The same for bundles that no catalogue needs to know yet.
  void DownloadBundles(std::vector<BundleLocation> bundles, Callback<bool> onComplete, const DownloadRules& rules = {});
  bool IsDownloading(const BundleLocation& bundle) const { return _downloads.contains(bundle.InternalId); }
  // How much of what the asset needs has come, from 0 to 1.
  float GetProgress(const std::string& address) const;

 private:
  struct Call {
    Callback<bool> OnComplete;
    size_t DownloadCount = 0;  // still awaited
    bool HasFailed = false;
  };
  struct Download {
    std::unique_ptr<AssetDownloadOperation> Operation;
    std::vector<std::shared_ptr<Call>> Calls;
  };
  void OnDownloadEnded(const std::string& internalId, bool isThere);

  std::map<std::string, Download> _downloads;  // by the address of the bundle
};
}  // namespace game
