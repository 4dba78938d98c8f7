#pragma once
#include <memory>
#include <set>
#include <string>

#include "assets/content/AssetBundleInfo.h"
#include "assets/content/AssetDownloadOperation.h"
#include "assets/content/AssetManagementService.h"
#include "assets/content/LoadAssetTaskManager.h"

namespace game {
// A group of assets that is downloaded as a whole, such as those of an event. Features get theirs from
// AssetBundleMapperService. docs/downloads.md tells how a group is made.
//   _group->DownloadAssetBundle({this, [this](bool isThere) { ... }});
//   _titleLoad = _group->GetLoadAssetTaskManager<Sprite>("Title");
class AssetBundleHelper final : public RoutineOwner {
 public:
  AssetBundleHelper(std::string assetBundleInfoAddress, DLCCatalogType catalogType)
      : _assetBundleInfoAddress(std::move(assetBundleInfoAddress)), _catalogType(catalogType) {}
  ~AssetBundleHelper() override { Release(); }

  const std::string& AssetBundleInfoAddress() const { return _assetBundleInfoAddress; }
  // The group's assets can be loaded.
  bool AreAssetsReady() const { return bool(_assetBundleInfo); }
  bool AreAssetsDownloading() const { return _isDownloadInProgress; }
  // The group can be made ready without a download.
  bool IsAssetBundleDownloaded() const;

  // Makes the group ready, and downloads it if that is needed. A failed download is repeated a few times, and
  // `onComplete` is called after each try: it may hear false first, and true later.
  void DownloadAssetBundle(Callback<bool> onComplete, DownloadRules rules = {});

  // Makes a group ready that is on the device, and loads what that scene needs. Nothing is downloaded.
  void LoadAllAssets(ServiceScopeType currentScope, Callback<bool> onComplete);
  // Only loads what that scene needs, for a group that is ready.
  void LoadObjectsByScope(ServiceScopeType currentScope, Callback<bool> onComplete);

  // The asset stays until Release or UnloadAsset.
  template <class T>
  Routine LoadAssetTask(std::string assetInfoKey, StepwiseResult<std::shared_ptr<T>> result) {
    const std::string address = AddressOf(assetInfoKey, result);
    if (address.empty()) co_return;
    _ownedAddresses.insert(address);
    co_await AssetManagementService::Instance().LoadAssetTask<T>(_assetBundleInfoAddress, address, result);
  }
  template <class T>
  std::unique_ptr<LoadAssetTaskManager<T>> GetLoadAssetTaskManager(const std::string& assetInfoKey) {
    return std::make_unique<LoadAssetTaskManager<T>>([group = Ref<AssetBundleHelper>(this), assetInfoKey](auto result) {
      return LoadFrom<T>(group, assetInfoKey, result);
    });
  }
  // Gives back the asset, or all of them: then the group is not ready any more.
  void UnloadAsset(const std::string& assetInfoKey);
  void Release();

 private:
  template <class T>
  static Routine LoadFrom(Ref<AssetBundleHelper> group, std::string assetInfoKey,
                          StepwiseResult<std::shared_ptr<T>> result) {
    if (group) co_await group->LoadAssetTask<T>(assetInfoKey, result);
  }
  // Empty, with the reason in the result, if the group is not ready or has no such key.
  std::string AddressOf(const std::string& assetInfoKey, const StepwiseOutcome& result) const;

  Routine Download(Callback<bool> onComplete, DownloadRules rules);
  Routine TryDownload(DownloadRules rules, StepwiseResult<bool> result);
  Routine DownloadAsset(std::string address, DownloadRules rules, StepwiseResult<bool> result);
  Routine WaitAndTryDownloadAgain(Callback<bool> onComplete, DownloadRules rules);
  Routine AnswerAfterDownload(Callback<bool> onComplete);
  Routine LoadAll(ServiceScopeType scope, Callback<bool> onComplete);
  Routine LoadByScope(ServiceScopeType scope, Callback<bool> onComplete);

  const std::string _assetBundleInfoAddress;  // also its name as an owner of assets
  const DLCCatalogType _catalogType;
  std::shared_ptr<AssetBundleInfo> _assetBundleInfo;
  std::set<std::string> _ownedAddresses;
  bool _isDownloadInProgress = false;
  int _failedDownloadCount = 0;  // since the last success
};
}  // namespace game
