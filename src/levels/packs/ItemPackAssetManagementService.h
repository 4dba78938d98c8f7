#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "assets/content/AssetBundleHelper.h"
#include "player/ControllerInjectorBase.h"

namespace game {
struct MatchItemData;

// The item packs on this device, each of which is a group of assets. The first pack is shipped with the game. The
// others are downloaded while the player plays: those that he has already come before those that he will get.
class ItemPackAssetManagementService final
    : public ControllerInjectorBase<ItemPackAssetManagementService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize() override;
  void OnMainSceneInitialize() override { DownloadMissingItemPacks(); }
  void OnFullSync() override;

  // Whether the pack's items can be used now or after a short load. If this service was never set up, all packs count
  // as downloaded.
  static bool IsPackDownloaded(int packIndex);
  static bool IsItemPackDownloaded(const std::string& packId);
  // The packs that are not on the device; PackJourneyService::UnknownPackIndex stands for an unknown one.
  static std::set<int> GetMissingPacks(const std::set<std::string>& packIds);
  static std::vector<int> GetDownloadedPackIndices();

  // Whether the pack's assets can be loaded by their paths. That ends when the scene changes.
  bool IsPackReady(int packIndex) const;
  void LoadPack(int packIndex);
  Event<int> OnItemPackAssetBundleReady;
  // From 0 to 1.
  float GetDownloadProgress(int packIndex) const;

  // The result is null if the item's pack is not available.
  Routine GetItemDataTask(int itemType, StepwiseResult<std::shared_ptr<MatchItemData>> result);

  // Call between two scenes.
  void UnloadAllAssetBundles();

  // The order in which packs are downloaded, when the next one that the player gets is `next` of `count`.
  static std::vector<int> DownloadOrder(int next, int count);

 private:
  AssetBundleHelper* FindHelper(int packIndex) const;
  void DownloadMissingItemPacks();
  Routine DownloadInOrder(std::vector<int> packs);
  Routine MakeReady(int packIndex, StepwiseResult<bool> result);

  std::map<int, std::unique_ptr<AssetBundleHelper>> _itemPackAssetBundleHelpers;
  std::set<int> _told;  // packs that statistics know to be downloaded
  Task _downloadTask;
};
}  // namespace game
