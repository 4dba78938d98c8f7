/*
 * Keeps the asset bundles on the device in step with the rescue levels that lie ahead. A refresh
 * asks RescueFeatureService for the upcoming layouts, starts downloads for their groups and the
 * common one, and may then delete the folders of the other layouts. LoadBundles waits for the
 * groups of a single level. It shares _downloads with the refresh, so it joins a download that is
 * already running instead of starting a second one.
 */
#include "modes/rescue/feature/RescueAssetManagementService.h"

#include "abtest/services/RescueLevelAbService.h"
#include "assets/content/AssetBundleMapperService.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextParts.h"
#include "modes/rescue/feature/RescueFeatureService.h"

namespace game {
namespace {
constexpr auto CommonGroup = "RescueCommon";

std::array<std::string, 2> GroupsOf(RescueLevelLayoutType layout, const std::string& levelName) {
  if (levelName == RescueLevelDataUtils::RescueTutorialLevelName)
    return {"RescueEmbeddedCommon", "RescueEmbedded" + RescueLevelDataUtils::NameOf(layout)};
  return {CommonGroup, RescueLevelDataUtils::FolderOf(layout)};
}
}  // namespace

void RescueAssetManagementService::Initialize() {
  ControllerInjectorBase::Initialize();
  // Between two tests the usual levels are back for a moment, so what these do not need stays. In other scenes there is
  // time until the next home screen, which refreshes the bundles anyway.
  _levelsChanged = RescueLevelAbService::Instance().Changed.Subscribe({this, [this] {
    if (ScopeManager::Instance().IsScopeActive(ServiceScopeType::MainSceneScope)) RefreshBundles(false);
  }});
}

bool RescueAssetManagementService::AreAssetsDownloaded(RescueLevelLayoutType layout, const std::string& levelName) {
  return std::ranges::all_of(GroupsOf(layout, levelName), [](const std::string& group) {
    return AssetBundleMapperService::Instance()
        .GetAssetBundleHelper(group, DLCCatalogType::Rescue)
        .IsAssetBundleDownloaded();
  });
}

Routine RescueAssetManagementService::LoadBundles(RescueLevelLayoutType layout, std::string levelName) {
  for (const std::string& group : GroupsOf(layout, levelName)) {
    Download(group);
    // This waits for the end of the download, whether it worked or not, so readiness is asked
    // separately below.
    co_await Until([this, group] { return !_downloads.Group(group).AreAssetsDownloading(); });
    if (!_downloads.Group(group).AreAssetsReady())
      LogManager::LogError(LogTag::RescueLevel, "Failed to get the rescue bundle {} ready; its assets can't be loaded.",
                           group);
  }
}

void RescueAssetManagementService::Download(const std::string& group) {
  const auto& helper = _downloads.Group(group);
  const auto& scenes = ScopeManager::SceneScopeTypes;
  if (!helper.AreAssetsReady() && !helper.AreAssetsDownloading())
    _downloads.Download(group, {std::begin(scenes), std::end(scenes)});
}

void RescueAssetManagementService::RefreshBundles(bool canDelete) {
  const auto& assets = AssetManagementService::Instance();
  if (!assets.IsCatalogInitialized(DLCCatalogType::Rescue)) return;
  const auto [layouts, areAllKnown] = RescueFeatureService::Instance().GetUpcomingLayouts();
  // The common group is needed even when no level is coming up. With S and Atlas ahead the set
  // holds three groups, and ArcWall and WallBridge may go.
  std::set<std::string> needed{CommonGroup};
  for (const RescueLevelLayoutType layout : layouts) needed.insert(RescueLevelDataUtils::FolderOf(layout));
  for (const std::string& group : needed) Download(group);
  // The layout of a level is known only from its file. While one file is missing, its bundle could
  // be among those to be deleted, so a single unknown level stops the deletion, but not the
  // downloads.
  if (canDelete && areAllKnown && assets.AreAllCatalogsInitialized()) DeletePassedBundles(needed);
}

void RescueAssetManagementService::DeletePassedBundles(const std::set<std::string>& needed) const {
  using enum RescueLevelLayoutType;
  // A new layout has to be added to this list, or its folder is never deleted here.
  for (const RescueLevelLayoutType layout : {S, ArcWall, WallBridge, Atlas}) {
    const std::string group = RescueLevelDataUtils::FolderOf(layout);
    const auto folder = AssetManagementUtils::CacheFolderPath() / ToLowerCase(group);
    if (needed.contains(group) || !std::filesystem::exists(folder) || _downloads.Group(group).AreAssetsDownloading())
      continue;
    AssetBundleMapperService::Instance().ReleaseAssetBundleHelper(group);
    std::error_code error;
    // With the error code a failed deletion does not throw; its text goes into the log.
    std::filesystem::remove_all(folder, error);
    LogManager::LogInfo(LogTag::RescueLevel, "Deleted rescue dlc: {}, {} {}", group, folder.string(), error.message());
  }
}
}  // namespace game
