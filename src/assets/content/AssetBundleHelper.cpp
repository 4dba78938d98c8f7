/*
 * Brings a group of assets onto the device, keeps track of whether it is ready, and loads and
 * gives back its assets. The group is ready while _assetBundleInfo is set: a download sets it
 * after its last asset has arrived, and LoadAllAssets sets it from what is on the device. Keys can
 * be turned into addresses only in that state. The addresses that were asked for are collected in
 * _ownedAddresses, so that Release can give them back and end the ready state.
 */
#include "assets/content/AssetBundleHelper.h"

#include "assets/content/AssetDownloadService.h"
#include "engine/scene/Template.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "system/DeviceUtils.h"

namespace game {
static constexpr LogTag Tag = LogTag::AssetManagement;
static Task Start(Routine routine) {
  return ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, std::move(routine));
}

bool AssetBundleHelper::IsAssetBundleDownloaded() const {
  const auto& assets = AssetManagementService::Instance();
  // The catalogue has to be initialized even for a group that is ready.
  return assets.IsCatalogInitialized(_catalogType) &&
         (AreAssetsReady() || assets.IsAssetDownloaded(_assetBundleInfoAddress));
}

void AssetBundleHelper::DownloadAssetBundle(Callback<bool> onComplete, DownloadRules rules) {
  LogManager::LogInfo(Tag, "Trying to download asset with address {}", _assetBundleInfoAddress);
  if (_isDownloadInProgress) {
    LogManager::LogWarning(Tag, "Already downloading asset with address {}", _assetBundleInfoAddress);
    // A request during a download joins it: it is answered once, when that download ends, and its
    // own rules are not used.
    Start(AnswerAfterDownload(std::move(onComplete)));
  } else if (AreAssetsReady()) {
    LogManager::LogInfo(Tag, "Already downloaded asset with address {}", _assetBundleInfoAddress);
    _failedDownloadCount = 0;
    onComplete(true);
  } else {
    // Set before the routine starts, so that a further request finds it and does not start a
    // second download.
    _isDownloadInProgress = true;
    Start(Download(std::move(onComplete), std::move(rules)));
  }
}

Routine AssetBundleHelper::Download(Callback<bool> onComplete, DownloadRules rules) {
  constexpr int mostRetries = 5;
  StepwiseResult<bool> result;
  co_await TryDownload(rules, result);
  // Cleared before the answer and the retry, since both may call DownloadAssetBundle again. While
  // a retry waits, the group therefore does not count as downloading.
  _isDownloadInProgress = false;
  if (result.Result()) {
    LogManager::LogInfo(Tag, "Assets downloaded {}", _assetBundleInfoAddress);
    _failedDownloadCount = 0;
  } else if (_failedDownloadCount < mostRetries) {
    // The count goes from 0 to 5, which makes six tries with the first one. It then stays at 5
    // until a success, so a later request gets a single try.
    LogManager::LogInfo(Tag, "Download operation will try again {}", _assetBundleInfoAddress);
    ++_failedDownloadCount;
    // The callback and the rules are copied here, because the callback is still needed below.
    Start(WaitAndTryDownloadAgain(onComplete, rules));
  } else {
    LogManager::LogWarning(Tag, "Download failed count limit reached will not download {}", _assetBundleInfoAddress);
  }
  onComplete(result.Result());
}

// Downloads the group's list of assets first, and then each asset, because some may lie in bundles that groups share.
Routine AssetBundleHelper::TryDownload(DownloadRules rules, StepwiseResult<bool> result) {
  auto& assets = AssetManagementService::Instance();
  // Leaving early sets no result, and Download takes that as a failure.
  if (!assets.IsCatalogInitialized(_catalogType)) co_return;
  StepwiseResult<bool> isInfoThere;
  co_await DownloadAsset(_assetBundleInfoAddress, rules, isInfoThere);
  if (!isInfoThere.Result()) co_return;
  StepwiseResult<std::shared_ptr<AssetBundleInfo>> info;
  // The group's address is passed twice: as the owner, and as the asset to load. Release gives the
  // list back in the same way.
  co_await assets.LoadAssetTask(_assetBundleInfoAddress, _assetBundleInfoAddress, info);
  if (!info.Result()) co_return;
  LogManager::LogInfo(Tag, "Asset bundle info downloaded {}", _assetBundleInfoAddress);
  for (const std::string& address : info.Result()->GetRuntimeKeys()) {
    StepwiseResult<bool> isThere;
    co_await DownloadAsset(address, rules, isThere);
    if (!isThere.Result()) co_return;
  }
  // Set last, because it is what makes the group ready. If an asset fails, the group stays as it
  // was, and the next try goes through the list from its start.
  _assetBundleInfo = info.Result();
  result.SetResult(true);
}
Routine AssetBundleHelper::DownloadAsset(std::string address, DownloadRules rules, StepwiseResult<bool> result) {
  AssetDownloadService::Instance().DownloadAsset(address, {this, [result](bool isThere) { result.SetResult(isThere); }},
                                                 rules);
  // The callback above holds a copy of the result that shares its outcome, so this wait ends when
  // the service answers.
  co_await Answered(result);
}

Routine AssetBundleHelper::WaitAndTryDownloadAgain(Callback<bool> onComplete, DownloadRules rules) {
  // 1, 2, 4, 8 and 16 seconds, so that the last try comes when a server has had time to recover.
  co_await RealSeconds(float(1 << (_failedDownloadCount - 1)));
  // Waiting here uses up no tries, so a device that is offline for long still has its remaining
  // retries afterwards.
  while (!NetworkUtils::IsThereConnection() || !AssetManagementUtils::IsThereEnoughMemoryToDownload() ||
         !AssetManagementService::Instance().IsCatalogInitialized(_catalogType) || !rules.AllowsNow())
    co_await RealSeconds(1);
  // Goes through the public entry again, since another request may have made the group ready or
  // started a download during the wait.
  DownloadAssetBundle(onComplete, rules);
}
Routine AssetBundleHelper::AnswerAfterDownload(Callback<bool> onComplete) {
  while (_isDownloadInProgress) co_await NextFrame();
  onComplete(AreAssetsReady());
}

void AssetBundleHelper::LoadAllAssets(ServiceScopeType currentScope, Callback<bool> onComplete) {
  if (AreAssetsReady()) return onComplete(true);
  if (_isDownloadInProgress || !IsAssetBundleDownloaded()) {
    LogManager::LogInfo(Tag, "{} {}",
                        _isDownloadInProgress ? "Download is already in progress can't preload"
                                              : "Can't preload since it is not downloaded yet",
                        _assetBundleInfoAddress);
    return onComplete(false);
  }
  Start(LoadAll(currentScope, std::move(onComplete)));
}
Routine AssetBundleHelper::LoadAll(ServiceScopeType scope, Callback<bool> onComplete) {
  StepwiseResult<std::shared_ptr<AssetBundleInfo>> info;
  co_await AssetManagementService::Instance().LoadAssetTask(_assetBundleInfoAddress, _assetBundleInfoAddress, info);
  if (!info.Result()) co_return onComplete(false);
  // Has to be set before the next call, which refuses a group that is not ready.
  _assetBundleInfo = info.Result();
  LoadObjectsByScope(scope, onComplete);
}

void AssetBundleHelper::LoadObjectsByScope(ServiceScopeType currentScope, Callback<bool> onComplete) {
  if (!AreAssetsReady()) {
    LogManager::LogError(Tag, "Tried to load objects by scope before loading asset bundle info.");
    return onComplete(false);
  }
  LogManager::LogInfo(Tag, "Loading all assets bounded to {} for: {}", EnumText(currentScope), _assetBundleInfoAddress);
  Start(LoadByScope(currentScope, std::move(onComplete)));
}
Routine AssetBundleHelper::LoadByScope(ServiceScopeType scope, Callback<bool> onComplete) {
  // The keys are copied before the first wait, as Release may drop the info while templates load.
  // The next key then finds no address, and the answer is false.
  const std::vector<std::string> keys = _assetBundleInfo->GetAssetKeysForScope(scope);
  for (const std::string& key : keys) {
    StepwiseResult<std::shared_ptr<Template>> loaded;
    co_await LoadAssetTask(key, loaded);
    // The first failure ends the loading. Templates loaded before it stay owned until UnloadAsset
    // or Release.
    if (!loaded.Result()) co_return onComplete(false);
  }
  onComplete(true);
}

std::string AssetBundleHelper::AddressOf(const std::string& assetInfoKey, const StepwiseOutcome& result) const {
  const AssetInfo* asset = _assetBundleInfo ? _assetBundleInfo->Find(assetInfoKey) : nullptr;
  if (asset) return asset->AssetReference;
  const std::string message =
      fmt::format("Could not load asset with key {} since {}.", assetInfoKey,
                  _assetBundleInfo ? "asset group does not have this key" : "assets not downloaded");
  LogManager::LogInfo(Tag, "{}", message);
  // The reason is put into the result here, so LoadAssetTask has nothing more to do for an empty
  // address than to stop.
  result.StepwiseKilled(message);
  return {};
}

void AssetBundleHelper::UnloadAsset(const std::string& assetInfoKey) {
  const AssetInfo* asset = _assetBundleInfo ? _assetBundleInfo->Find(assetInfoKey) : nullptr;
  // Only an address that this group has taken is given back, and only once. Two keys with the same
  // reference share one entry, so unloading either gives the asset back for both.
  if (asset && _ownedAddresses.erase(asset->AssetReference))
    AssetManagementService::Instance().ReleaseAsset(_assetBundleInfoAddress, asset->AssetReference);
}
void AssetBundleHelper::Release() {
  if (!_assetBundleInfo) return;
  LogManager::LogInfo(Tag, "Resetting asset group. Asset group address: {}", _assetBundleInfoAddress);
  // Ends the ready state first, so that a further call, such as the one from the destructor,
  // returns at once.
  _assetBundleInfo = nullptr;
  // Find instead of Instance, because a helper may be destroyed when the service is already gone.
  auto* assets = AssetManagementService::Find();
  if (!assets) return;
  for (const std::string& address : std::exchange(_ownedAddresses, {}))
    assets->ReleaseAsset(_assetBundleInfoAddress, address);
  assets->ReleaseAsset(_assetBundleInfoAddress, _assetBundleInfoAddress);
}
}  // namespace game
