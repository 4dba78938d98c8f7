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

// The packs of things as what they are on the device: a group of assets for each. The first pack is shipped with the
// game. The others come while the player plays, those that he has already before those that he will get.
class ItemPackAssetManagementService final
    : public ControllerInjectorBase<ItemPackAssetManagementService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize() override;
  void OnMainSceneInitialize() override { DownloadMissingItemPacks(); }
  void OnFullSync() override;

  // Whether its things can be used now or after a short load. Where this service was never set up, all packs are there.
  static bool IsPackDownloaded(int packIndex);
  static bool IsItemPackDownloaded(const std::string& packId);
  // Those of the packs that are not on the device; PackJourneyService::UnknownPackIndex for one that nobody knows.
  static std::set<int> GetMissingPacks(const std::set<std::string>& packIds);
  static std::vector<int> GetDownloadedPackIndices();

  // Its assets are found by their paths until the scene changes.
  bool IsPackReady(int packIndex) const;
  void LoadPack(int packIndex);
  Event<int> OnItemPackAssetBundleReady;
  // How much of it has come, from 0 to 1.
  float GetDownloadProgress(int packIndex) const;

  // Null where the item's pack cannot be had.
  Routine GetItemDataTask(int itemType, StepwiseResult<std::shared_ptr<MatchItemData>> result);

  // Between two scenes.
  void UnloadAllAssetBundles();

  // Which packs are downloaded one after the other, when the next one to get is `next` of `count`.
  static std::vector<int> DownloadOrder(int next, int count);

 private:
  AssetBundleHelper* FindHelper(int packIndex) const;
  void DownloadMissingItemPacks();
  Routine DownloadInOrder(std::vector<int> packs);
  Routine MakeReady(int packIndex, StepwiseResult<bool> result);

  std::map<int, std::unique_ptr<AssetBundleHelper>> _itemPackAssetBundleHelpers;
  Task _downloadTask;
};
}  // namespace game
