#include "levels/data/ItemTypeService.h"

#include "engine/files/Resources.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
constexpr auto ItemTypeFileName = "ItemTypes";
constexpr auto MissingItemType = "_Missing";
}  // namespace

void ItemTypeService::Initialize() {
  _items = ItemTypeParserUtil::ParseCsvToDictionary(Resources::Instance().ReadText(ItemTypeFileName).value_or(""));
  Assert(_items.Count() > 0, "The table of items is missing or empty");
  for (const auto& [id, name] : {std::pair(LightningBoosterItemIndex, "LightningBooster"),
                                 {ClockBoosterItemIndex, "ClockBooster"},
                                 {LifeRingItemIndex, "LifeRing"},
                                 {MarathonKey1ItemIndex, "MarathonKey1"},
                                 {MarathonKey2ItemIndex, "MarathonKey2"},
                                 {MarathonKey3ItemIndex, "MarathonKey3"},
                                 {MarathonKey4ItemIndex, "MarathonKey4"},
                                 {TeamChestBallItemIndex, "TeamChestBall"},
                                 {TeamBattlePieItemIndex, "TeamBattlePie"},
                                 {SuperBallItemIndex, "SuperBall"},
                                 {SuperBallTutorialItemIndex, "SuperBallTutorial"}})
    _items.Add(id, {name, {}});
}

int ItemTypeService::GetItemTypeIndex(const std::string& name) const {
  const auto id = _items.TryGetByValue(name);
  if (!id) LogManager::LogError(LogTag::Gameplay, "Can't find item type {}", name);
  return id ? *id : MissingItemIndex;
}

std::string ItemTypeService::GetItemType(int id, bool logsMissing) const {
  if (const ItemCsvData* item = _items.TryGetByKey(id)) return item->ItemName;
  if (logsMissing) LogManager::LogError(LogTag::Gameplay, "Can't find item type for index {}", id);
  return MissingItemType;
}

std::string ItemTypeService::GetItemPackId(int id) const {
  const ItemCsvData* item = _items.TryGetByKey(id);
  return item && !item->Tags.empty() ? item->Tags[0] : "";
}
}  // namespace game
