/*
 * Downloads the item packs in a useful order and gives out their items. Initialize makes one
 * helper per pack from the list of PackJourneyService, which must therefore be filled first. Both
 * the background download and the request for a single item go through MakeReady, which starts the
 * helper's download and waits for its first answer. A downloaded pack is on the device, but only a
 * ready one can give assets, and this state ends with the scene, so packs are made ready again
 * after a change.
 */
#include "levels/packs/ItemPackAssetManagementService.h"

#include "analytics/DownloadRecords.h"
#include "assets/content/AssetDownloadService.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/items/MatchItemData.h"
#include "levels/data/ItemTypeService.h"
#include "levels/packs/PackJourneyService.h"
#include "player/TimeService.h"
#include "system/DeviceUtils.h"

namespace game {
static constexpr LogTag Tag = LogTag::AssetManagement;

// "ItemPack-01", "ItemPack00".
static std::string GroupOf(int packIndex) {
  // The sign is written apart from the digits, so that they are always padded to two: -1 gives
  // "-01" and 7 gives "07".
  return fmt::format("ItemPack{}{:02}", packIndex < 0 ? "-" : "", std::abs(packIndex));
}

void ItemPackAssetManagementService::Initialize() {
  ControllerInjectorBase::Initialize();
  const int count = int(PackJourneyService::Instance().GetAllItemPacks().size());
  // The loop takes for granted that pack numbers run up to count - 1 without gaps.
  for (int pack = PackJourneyService::FirstPackIndex; pack < count; ++pack)
    _itemPackAssetBundleHelpers[pack] = std::make_unique<AssetBundleHelper>(GroupOf(pack), DLCCatalogType::ItemPack);
}

AssetBundleHelper* ItemPackAssetManagementService::FindHelper(int packIndex) const {
  const auto found = _itemPackAssetBundleHelpers.find(packIndex);
  return found == _itemPackAssetBundleHelpers.end() ? nullptr : found->second.get();
}
bool ItemPackAssetManagementService::IsPackDownloaded(int packIndex) {
  const auto* packs = Find();
  if (!packs) return true;
  const AssetBundleHelper* helper = packs->FindHelper(packIndex);
  // A pack without a helper, such as an unknown one, counts as missing.
  return helper && helper->IsAssetBundleDownloaded();
}
bool ItemPackAssetManagementService::IsItemPackDownloaded(const std::string& packId) {
  return !Find() || IsPackDownloaded(PackJourneyService::Instance().GetPackIndexById(packId));
}
// Several unknown ids leave a single entry, because they share one number.
std::set<int> ItemPackAssetManagementService::GetMissingPacks(const std::set<std::string>& packIds) {
  std::set<int> missing;
  if (!Find()) return missing;
  for (const std::string& id : packIds)
    if (const int pack = PackJourneyService::Instance().GetPackIndexById(id); !IsPackDownloaded(pack))
      missing.insert(pack);
  return missing;
}
std::vector<int> ItemPackAssetManagementService::GetDownloadedPackIndices() {
  std::vector<int> downloaded;
  if (const auto* packs = Find())
    for (const auto& [pack, helper] : packs->_itemPackAssetBundleHelpers)
      if (helper->IsAssetBundleDownloaded()) downloaded.push_back(pack);
  return downloaded;
}

bool ItemPackAssetManagementService::IsPackReady(int packIndex) const {
  const AssetBundleHelper* helper = FindHelper(packIndex);
  return helper && helper->AreAssetsReady();
}
float ItemPackAssetManagementService::GetDownloadProgress(int packIndex) const {
  return AssetDownloadService::Instance().GetProgress(GroupOf(packIndex));
}
void ItemPackAssetManagementService::LoadPack(int packIndex) {
  ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, MakeReady(packIndex, {}));
}

// Waits a frame, because the pack counts as downloaded only then.
static Routine TellOfDownload(int packIndex, int64_t startTime) {
  co_await NextFrame();
  GameAnalytics::SendDLCItemPackDownloadEvt(packIndex, startTime,
                                            ItemPackAssetManagementService::GetDownloadedPackIndices());
}

// Ends with the first answer. A failed download is still tried again.
Routine ItemPackAssetManagementService::MakeReady(int packIndex, StepwiseResult<bool> result) {
  AssetBundleHelper* const helper = FindHelper(packIndex);
  if (!helper) co_return result.SetResult(false);
  // Must be read before the download begins; in the callback a pack that has just come could not
  // be told from one that was there before.
  const bool isNew = !helper->IsAssetBundleDownloaded();
  const int64_t startTime = TimeService::Instance().CurrentTimeInSeconds();
  // May run more than once, since a failed download goes on trying. A success is reported once per
  // pack through _told. A failure is reported only while there is a connection, and may be
  // reported again.
  const auto onAnswer = [this, packIndex, result, isNew, startTime](bool isThere) {
    // Each home screen asks for the pack, and when it comes, all of them hear of it.
    if (isNew && (isThere ? _told.insert(packIndex).second : NetworkUtils::IsThereConnection()))
      ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, TellOfDownload(packIndex, startTime));
    if (isThere) {
      LogManager::LogInfo(Tag, "ItemPack {0} asset bundle downloaded successfully.", packIndex);
      // Listeners hear of the pack before the routine that waits for the result goes on.
      OnItemPackAssetBundleReady(packIndex);
    }
    // A result takes one value, so the answers after the first one leave it alone.
    if (!result.IsCompleted()) result.SetResult(isThere);
  };
  const auto& scenes = ScopeManager::SceneScopeTypes;
  helper->DownloadAssetBundle({this, onAnswer}, {.Boundaries = {std::begin(scenes), std::end(scenes)}});
  co_await Answered(result);
}

// The next pack comes first, then the earlier ones downwards, then those ahead. With next 5 of 20
// packs that is 5, 4, 3 and so on down to the first, then 6, 7, 8. With next 14 only 15 is fetched
// ahead. If all packs are unlocked, next equals count and the list starts at count - 1.
std::vector<int> ItemPackAssetManagementService::DownloadOrder(int next, int count) {
  constexpr int manyPacks = 15;
  std::vector<int> order;
  for (int pack = std::min(next, count - 1); pack >= PackJourneyService::FirstPackIndex; --pack) order.push_back(pack);
  // The last pack is not downloaded ahead, because it may still change until it is due.
  const int ahead = next + 1 < manyPacks ? 3 : 1;
  // The limit count - 2 spares the last pack here; once it is the next one itself, the loop above
  // puts it in front.
  for (int pack = next + 1; pack <= std::min(next + ahead, count - 2); ++pack) order.push_back(pack);
  return order;
}
void ItemPackAssetManagementService::DownloadMissingItemPacks() {
  // Each main scene calls this, and a running download must not get a second one beside it.
  if (_downloadTask.IsRunning()) return;
  const auto& journey = PackJourneyService::Instance();
  const auto order = DownloadOrder(journey.GetNextItemPackToUnlockIndex(), int(journey.GetAllItemPacks().size()));
  _downloadTask = ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, DownloadInOrder(order));
}
Routine ItemPackAssetManagementService::DownloadInOrder(std::vector<int> packs) {
  // One pack at a time. A pack that fails is passed over after its first answer, so it does not
  // hold up the rest.
  for (const int pack : packs)
    if (!IsPackReady(pack)) {
      StepwiseResult<bool> answered;
      co_await MakeReady(pack, answered);
    }
}
// The player's level may have changed. The home screen opens next and begins the downloads anew.
void ItemPackAssetManagementService::OnFullSync() {
  // The member is emptied as well, so that DownloadMissingItemPacks can start a new task with an
  // order for the new level.
  std::exchange(_downloadTask, {}).Destroy();
}

Routine ItemPackAssetManagementService::GetItemDataTask(int itemType,
                                                        StepwiseResult<std::shared_ptr<MatchItemData>> result) {
  const auto& items = ItemTypeService::Instance();
  const int pack = PackJourneyService::Instance().GetPackIndexById(items.GetItemPackId(itemType));
  StepwiseResult<bool> isReady;
  if (IsPackReady(pack))
    isReady.SetResult(true);
  else
    co_await MakeReady(pack, isReady);
  // A true result means that the pack has a helper, so FindHelper cannot return null here.
  if (isReady.Result())
    co_await FindHelper(pack)->LoadAssetTask(items.GetItemType(itemType, true), result);
  else
    LogManager::LogError(Tag, "ItemPack {0} asset bundle download failed!", pack);
  // Whoever waits for the item must get an answer, also when the pack failed or the load left the
  // result open.
  if (!result.IsCompleted()) result.SetResult(nullptr);
}

void ItemPackAssetManagementService::UnloadAllAssetBundles() {
  // The helpers stay in the map and are used again for the next scene.
  for (const auto& [pack, helper] : _itemPackAssetBundleHelpers) helper->Release();
}
}  // namespace game
