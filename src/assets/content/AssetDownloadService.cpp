/*
 * Turns a request for an asset into downloads of its missing bundles and tells the caller when
 * they have ended. Each request becomes one Call, which is shared by the entries of all bundles it
 * waits for. An entry in _downloads owns the running operation and lists the calls that wait for
 * it, so a second request joins instead of downloading again. OnDownloadEnded removes the entry
 * and settles its calls.
 */
#include "assets/content/AssetDownloadService.h"

#include <algorithm>

#include "assets/content/AssetManagementService.h"
#include "foundation/logging/LogManager.h"

namespace game {
void AssetDownloadService::DownloadAsset(const std::string& address, Callback<bool> onComplete,
                                         const DownloadRules& rules) {
  auto bundles = AssetManagementService::Instance().GetDependencies(address);
  if (bundles.empty()) {
    LogManager::LogWarning(LogTag::AssetManagement, "Failed to locate dependencies. {}", address);
    return onComplete(false);
  }
  DownloadBundles(std::move(bundles), std::move(onComplete), rules);
}
void AssetDownloadService::DownloadBundles(std::vector<BundleLocation> bundles, Callback<bool> onComplete,
                                           const DownloadRules& rules) {
  std::erase_if(bundles, AssetManagementUtils::IsHere);
  if (bundles.empty()) return onComplete(true);

  const auto call = std::make_shared<Call>(std::move(onComplete), bundles.size());
  for (const BundleLocation& bundle : bundles) {
    // Bundles that were already begun go on, and the rest are not started.
    if (call->HasFailed) break;  // it may fail at once, if there is no space
    const std::string& id = bundle.InternalId;
    Download& download = _downloads[id];
    // Added before Execute, because the operation may end within it and OnDownloadEnded must find
    // this call.
    download.Calls.push_back(call);
    // The running operation keeps the rules of the request that began it.
    if (download.Operation) continue;
    download.Operation = std::make_unique<AssetDownloadOperation>(bundle, rules);
    // The entry may be gone when Execute returns, so `download` must not be used after this.
    download.Operation->Execute({this, [this, id](bool isThere) { OnDownloadEnded(id, isThere); }});
  }
}

void AssetDownloadService::OnDownloadEnded(const std::string& internalId, bool isThere) {
  const auto ended = _downloads.extract(internalId);  // removed first, because a caller may ask for it again
  for (const auto& call : ended.mapped().Calls) {
    // A call for two bundles goes from 2 to 1 and waits, then to 0 and reports true. The first
    // failure reports false at once, and later ends are skipped.
    if (call->HasFailed || (isThere && --call->DownloadCount > 0)) continue;
    call->HasFailed = !isThere;
    call->OnComplete(isThere);
  }
}

float AssetDownloadService::GetProgress(const std::string& address) const {
  // Weighted by size: 300 bytes here and half of another 100 give 350 / 400 = 0.875.
  double all = 0, here = 0;
  for (const BundleLocation& bundle : AssetManagementService::Instance().GetDependencies(address)) {
    if (!bundle.IsRemote()) continue;
    const auto download = _downloads.find(bundle.InternalId);
    all += bundle.BundleSize;
    here += bundle.BundleSize * (AssetManagementUtils::IsHere(bundle) ? 1
                                 : download == _downloads.end()       ? 0
                                                                      : download->second.Operation->Progress());
  }
  // Without remote bundles there is nothing to wait for. An address that no catalogue knows gives
  // 1 too.
  return all > 0 ? float(here / all) : 1;
}
}  // namespace game
