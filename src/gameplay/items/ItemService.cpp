#include "gameplay/items/ItemService.h"

#include <algorithm>

#include "engine/scene/Template.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/boosters/BoosterMatchItem.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/items/MatchItemData.h"
#include "levels/data/ItemTypeService.h"

namespace game {
// What is copied for each item; throws where the template holds none.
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
}

Routine ItemService::CreateItemTask(int itemType, Vec3 position, Quat rotation, StepwiseResult<Ref<BaseItem>> result) {
  if (!ItemTypeService::IsMatchItem(itemType)) {
    result.SetResult(CreateNonMatchItem(itemType, position, rotation));
    co_return;
  }
  co_await CreateMatchItem(itemType, result);
  if (result.Result()) result.Result()->Object().SetPose(position, rotation);
}

BaseItem* ItemService::CreateNonMatchItem(int itemType, Vec3 position, const Quat& rotation) {
  if (itemType == ItemTypeService::LightningBoosterItemIndex || itemType == ItemTypeService::ClockBoosterItemIndex) {
    const bool isClock = itemType == ItemTypeService::ClockBoosterItemIndex;
    auto& booster = Original<BoosterMatchItem>(isClock ? "Items/ClockBoosterItem" : "Items/LightningBoosterItem");
    auto& item = Spawn(booster, &ItemContainer());
    item.Object().SetPose(position, rotation);
    item.Initialize();
    return &item;
  }
  // PENDING(gameplay): the super balls (20000, 20001)
  // PENDING(events): the items of marathon, team chest and team battle (10001 to 10006)
  LogManager::LogError(LogTag::Level, "No such item can be made yet: {}", itemType);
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
  if (!_itemDataCache.contains(itemType)) {
    _waitingItemData.push_back(itemType);
    // PENDING(assets): ItemPackAssetManagementService.GetItemDataTask loads it from the item's pack
    const std::string name = ItemTypeService::Instance().GetItemType(itemType, true);
    std::shared_ptr<MatchItemData> data;
    try {
      data = Resources::Instance().Load<MatchItemData>("ItemData/" + name);
    } catch (const std::exception& error) {  // those who wait for it must hear of it, too
      LogManager::LogError(LogTag::Level, "{}", error.what());
    }
    std::erase(_waitingItemData, itemType);
    if (!data) {
      LogManager::LogError(LogTag::Level, "Can't load item data for item type {0}", itemType);
      result.SetResult(nullptr);
      co_return;
    }
    _itemDataCache[itemType] = data;
  }
  result.SetResult(_itemDataCache[itemType]);
}
}  // namespace game
