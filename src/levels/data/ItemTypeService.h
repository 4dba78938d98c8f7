#pragma once
#include <string>
#include <string_view>

#include "foundation/scopes/Service.h"
#include "levels/data/ItemTypeParserUtil.h"

namespace game {
// Every kind of thing that can lie on a board, by number and by name.
class ItemTypeService final : public Service<ItemTypeService, ServiceScopeType::ApplicationScope> {
 public:
  // In level files: a name that no item has, an entry without items, and a group from which items are drawn.
  static constexpr int MissingItemIndex = -2, NoneItemIndex = -1, GroupItemIndex = 0;
  static constexpr int LightningBoosterItemIndex = 1, ClockBoosterItemIndex = 2;
  static constexpr int LifeRingItemIndex = 534;  // what the lesson of rescue levels is about
  static constexpr int HammerItemIndex = 853;    // what the first lesson is about
  static constexpr int MarathonKey1ItemIndex = 10001, MarathonKey2ItemIndex = 10002, MarathonKey3ItemIndex = 10003,
                       MarathonKey4ItemIndex = 10004, TeamChestBallItemIndex = 10005, TeamBattlePieItemIndex = 10006;
  static constexpr int SuperBallItemIndex = 20000, SuperBallTutorialItemIndex = 20001;
  // Match items lie between these two.
  static constexpr int BoosterItemSeparatorIndex = 2, EventItemSeparatorIndex = 10001;

  // Reads the table of items. Fails when it has none, because no level could be played.
  void Initialize();

  const ItemTypeTable& GetAllItemData() const { return _items; }
  const ItemCsvData* GetItemData(int id) const { return _items.TryGetByKey(id); }
  const ItemCsvData* GetItemData(const std::string& name) const { return _items.TryGetByKey(GetItemTypeIndex(name)); }
  int GetItemTypeIndex(const std::string& name) const;
  // "_Missing" for a number that no item has.
  std::string GetItemType(int id, bool logsMissing) const;
  // Empty for an item that belongs to no pack.
  std::string GetItemPackId(int id) const;
  static bool IsMatchItem(int id) { return id > BoosterItemSeparatorIndex && id < EventItemSeparatorIndex; }

 private:
  ItemTypeTable _items;
};
}  // namespace game
