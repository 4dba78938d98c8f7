/*
 * Keeps one helper for each group that features use, and a second list of groups to download ahead
 * of need. A feature that asks for a group from the second list gets the same helper, so a running
 * download is shared. When a scene opens, PreloadDLCs starts the downloads ahead for the main
 * scene, has the features' groups load what the scene needs, and waits for them for a limited
 * time.
 */
#include "assets/content/AssetBundleMapperService.h"

#include "engine/device/CrashReporter.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"

namespace game {
static constexpr LogTag Tag = LogTag::AssetManagement;

AssetBundleHelper& AssetBundleMapperService::GetAssetBundleHelper(const std::string& assetBundleInfoKey,
                                                                  DLCCatalogType catalogType) {
  // Creates an empty entry for a new key, which is filled below. The catalogue type matters only
  // if a new helper has to be made.
  auto& helper = _assetBundleHelpers[assetBundleInfoKey];
  if (!helper)
    if (const auto found = _preDownloadAssetBundleHelpers.find(assetBundleInfoKey);
        found != _preDownloadAssetBundleHelpers.end())
      helper = found->second;  // its download goes on
  if (!helper) helper = std::make_shared<AssetBundleHelper>(assetBundleInfoKey, catalogType);
  return *helper;
}
void AssetBundleMapperService::ReleaseAssetBundleHelper(const std::string& assetBundleInfoKey) {
  const auto found = _assetBundleHelpers.find(assetBundleInfoKey);
  if (found == _assetBundleHelpers.end())
    return LogManager::LogError(Tag, "Can't find helper to release with info key: {}", assetBundleInfoKey);
  // Erasing the entry might not be enough to give the assets back, as the list of downloads ahead
  // may hold the same helper.
  found->second->Release();
  _assetBundleHelpers.erase(found);
}

void AssetBundleMapperService::TryRegisterAssetBundleHelperForPreDownload(const std::string& dlcKey,
                                                                          DLCCatalogType catalogType) {
  const auto& assets = AssetManagementService::Instance();
  if (!assets.IsCatalogInitialized(catalogType) || _preDownloadAssetBundleHelpers.contains(dlcKey)) return;
  // The entry stays null if the group is already on the device. It marks the key as dealt with,
  // and PreDownloadAssetBundles passes over it.
  auto& helper = _preDownloadAssetBundleHelpers[dlcKey];
  if (assets.IsAssetDownloaded(dlcKey)) return;
  LogManager::LogInfo(Tag, "{} registered for PreDownload operations", dlcKey);
  helper = std::make_shared<AssetBundleHelper>(dlcKey, catalogType);
}

void AssetBundleMapperService::PreDownloadAssetBundles() {
  const auto helpers = _preDownloadAssetBundleHelpers;  // an answer may come at once, and changes the list
  for (const auto& [key, helper] : helpers) {
    if (!helper) continue;
    const auto onAnswer = [this, key](bool isThere) {
      // A failed try may be followed by a retry that calls this again, so the helper stays in the
      // list until a success.
      if (!isThere) return;
      const auto ended = _preDownloadAssetBundleHelpers.extract(key);
      // The download has made the group ready. If no feature has asked for it meanwhile, its
      // assets are given back, while the files are left for later.
      if (!ended.empty() && !_assetBundleHelpers.contains(key)) ended.mapped()->Release();
    };
    helper->DownloadAssetBundle({this, onAnswer}, {.Boundaries = {ServiceScopeType::MainSceneScope}});
  }
}

Routine AssetBundleMapperService::PreloadDLCs(ServiceScopeType scene) {
  if (scene == ServiceScopeType::MainSceneScope) PreDownloadAssetBundles();
  // Shared with the callbacks, since answers may still come after the time is up and this routine
  // has ended.
  const auto left = std::make_shared<int>(0);
  for (const auto& [key, helper] : _assetBundleHelpers) {
    // Such a group would answer false at once and log a needless warning.
    if (helper->AreAssetsDownloading()) continue;
    ++*left;
    helper->LoadAllAssets(scene, {this, [left, key](bool isLoaded) {
      if (!isLoaded) LogManager::LogWarning(Tag, "Failed to load asset bundle! {}", key);
      --*left;
    }});
  }
  constexpr double mostSeconds = 4;
  const double start = Clock::Instance().RealTime();
  // The limit ends the wait, not the loading: with three groups and one slow one, the scene goes
  // on after 4 seconds and the third still counts down later.
  co_await Until([left, start] { return *left == 0 || Clock::Instance().RealTime() - start >= mostSeconds; });
  if (*left == 0) co_return;
  LogManager::LogError(Tag, "PreloadDLCs timeout! Scope: {}", EnumText(scene));
  CrashReporter::Instance().LogEvent("PreloadDLCsTimeout", {{"scope", EnumText(scene)}});
}

void AssetBundleMapperService::UnloadAllAssetBundles() {
  // The helpers stay in the map, so references from GetAssetBundleHelper remain valid and their
  // groups can be made ready again.
  for (const auto& [key, helper] : _assetBundleHelpers) helper->Release();
}
}  // namespace game
