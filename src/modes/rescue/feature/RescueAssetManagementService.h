#pragma once
#include "assets/content/ReportedDownloads.h"
#include "modes/rescue/layout/RescueLayout.h"
#include "player/ControllerInjectorBase.h"

namespace game {
// Downloads the pictures and layouts of rescue levels before the player meets them, and deletes those that he has
// passed. Each layout has a group of assets, and all share another one. The lesson's own groups are shipped.
class RescueAssetManagementService final
    : public ControllerInjectorBase<RescueAssetManagementService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize() override;
  void OnMainSceneInitialize() override { RefreshBundles(); }
  void OnLevelWon(int) override { RefreshBundles(); }

  // Whether a level of that layout can be played without a download.
  static bool AreAssetsDownloaded(RescueLevelLayoutType layout, const std::string& levelName);
  // Ends when the assets can be loaded by their paths, or when they cannot be had. Call it again after each change of
  // scene.
  Routine LoadBundles(RescueLevelLayoutType layout, std::string levelName);

 private:
  void RefreshBundles(bool canDelete = true);
  void Download(const std::string& group);
  void DeletePassedBundles(const std::set<std::string>& needed) const;

  ReportedDownloads _downloads{DownloadedFeature::RescueLevel, DLCCatalogType::Rescue, *this};
  Subscription _levelsChanged;
};
}  // namespace game
