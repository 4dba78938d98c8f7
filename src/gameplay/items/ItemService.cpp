/*
 * Creates the items of a level under one container and caches the data that match items and event
 * items are built from. CreateItemTask takes a type of either kind: match items wait for their
 * data, which may take several frames, while boosters and event items are made at once from their
 * templates. Both ways of loading data fill the same cache, keyed by item type. Initialize must
 * run first, because items are spawned into the container that it creates. Missing data ends as a
 * null result, but a template without the wanted component throws.
 */
#include "gameplay/items/ItemService.h"

#include <algorithm>
#include <map>
#include <string>

#include "engine/scene/Template.h"
#include "foundation/logging/LogManager.h"
#include "foundation/pools/PoolingServices.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/boosters/BoosterMatchItem.h"
#include "gameplay/items/EventItem.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/items/MatchItemData.h"
#include "levels/data/ItemTypeService.h"
#include "levels/packs/ItemPackAssetManagementService.h"

namespace game {
// The component of a template that is copied for each item. Throws if the template has none.
template <class T>
static T& Original(const std::string& path) {
  T* found = Template::At(path).Root->Get<T>();
  Assert(found, "no item in the template " + path);
  return *found;
}

void ItemService::Initialize() {
  const auto material = [](const char* name) {
    return Resources::Instance().Load<Material>(std::string("Materials/") + name);
  };
  _defaultMaterial = material("MatchItemMaterial");
  _lightningGlowMaterial = material("MatchItemLightningGlowMaterial");
  _thunderGlowMaterial = material("MatchItemThunderGlowMaterial");
  _itemContainer = &SceneObject::Create("ItemContainer", &GameplayBoardService::Instance().Object());
  std::map<std::string, int> counts;  // several events may share a template
  // A negative count is raised to zero so that it can't eat into another event's share: 3 and -1
  // for one template give a pool of 3, not 2.
  for (const EventItem& item : Listed<EventItem>::All()) counts[item.Template] += std::max(item.Count(), 0);
  for (const auto& [path, count] : counts)
    if (count > 0) GameplayPoolingService::Instance().InitializePool(path, count);
}

Routine ItemService::CreateItemTask(int itemType, Vec3 position, Quat rotation, StepwiseResult<Ref<BaseItem>> result) {
  if (!ItemTypeService::IsMatchItem(itemType)) {
    result.SetResult(CreateNonMatchItem(itemType, position, rotation));
    co_return;
  }
  co_await CreateMatchItem(itemType, result);
  // CreateMatchItem sets its own copy of the result, and the copies share one value, so it can be
  // read here. It is null when the data is missing.
  if (result.Result()) result.Result()->Object().SetPose(position, rotation);
}

BaseItem* ItemService::CreateNonMatchItem(int itemType, Vec3 position, const Quat& rotation) {
  static constexpr std::pair<int, const char*> boosters[] = {
      {ItemTypeService::LightningBoosterItemIndex, "Items/LightningBoosterItem"},
      {ItemTypeService::ClockBoosterItemIndex, "Items/ClockBoosterItem"},
      {ItemTypeService::SuperBallItemIndex, "Items/SuperBall/SuperBallItem"},
      {ItemTypeService::SuperBallTutorialItemIndex, "Items/SuperBall/SuperBallTutorialItem"}};
  for (const auto& [type, path] : boosters)
    if (type == itemType) {
      auto& item = Spawn(Original<BoosterMatchItem>(path), &ItemContainer());
      item.Object().SetPose(position, rotation);
      item.Initialize();
      return &item;
    }
  if (const EventItem* event = EventItem::Find(itemType)) return CreateEventItem(*event, position, rotation);
  LogManager::LogError(LogTag::Level, "No such item can be made yet: {}", itemType);
  return nullptr;
}

BaseItem* ItemService::CreateEventItem(const EventItem& event, Vec3 position, const Quat& rotation) {
  // A reference into the cache, so data loaded below is kept for the next item of this type.
  auto& data = _itemDataCache[event.ItemType];
  if (!data) data = LoadItemData(event.ItemType);
  if (!data) return nullptr;
  MatchItem& item = Spawn(Original<MatchItem>(event.Template), &ItemContainer());
  item.Initialize(event.ItemType, *data);
  item.Object().SetPose(position, rotation);
  return &item;
}

std::shared_ptr<MatchItemData> ItemService::LoadItemData(int itemType) {
  const std::string name = ItemTypeService::Instance().GetItemType(itemType, true);
  try {
    if (auto data = Resources::Instance().Load<MatchItemData>("ItemData/" + name)) return data;
    LogManager::LogError(LogTag::Level, "Can't load item data for item type {0}", itemType);
  } catch (const std::exception& error) {  // the level can do without this item
    LogManager::LogError(LogTag::Level, "{}", error.what());
  }
  return nullptr;
}

Routine ItemService::CreateMatchItem(int itemType, StepwiseResult<Ref<BaseItem>> result) {
  StepwiseResult<std::shared_ptr<MatchItemData>> data;
  co_await GetItemData(itemType, data);
  if (!data.Result()) {
    result.SetResult(nullptr);
    co_return;
  }
  MatchItem& item = Spawn(Original<MatchItem>("Items/MatchItem"), &ItemContainer());
  item.Initialize(itemType, *data.Result());
  result.SetResult(&item);
}

Routine ItemService::GetItemData(int itemType, StepwiseResult<std::shared_ptr<MatchItemData>> result) {
  while (std::ranges::find(_waitingItemData, itemType) != _waitingItemData.end()) co_await NextFrame();
  // Nothing is awaited between this check and the push below, so two callers can't both start a
  // load of the same type. Those that waited find the data in the cache; after a failed load they
  // find none and try again, one after another.
  if (!_itemDataCache.contains(itemType)) {
    _waitingItemData.push_back(itemType);
    StepwiseResult<std::shared_ptr<MatchItemData>> data;
    co_await ItemPackAssetManagementService::Instance().GetItemDataTask(itemType, data);
    // Taken off the list before the result is looked at, so that the waiting callers go on after a
    // failure too.
    std::erase(_waitingItemData, itemType);
    if (!data.Result()) {
      result.SetResult(nullptr);
      co_return;
    }
    _itemDataCache[itemType] = data.Result();
  }
  result.SetResult(_itemDataCache[itemType]);
}
}  // namespace game
