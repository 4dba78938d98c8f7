#pragma once
#include "mainscene/journey/ItemPackLook.h"
#include "mainscene/pages/MenuPage.h"

namespace game {
class ItemPackEntry;
class VerticalDefaultScrollContent;
class VerticalScrollableArea;
class VerticalScrollableNavigationButtonsController;

// The road of packs, from the first one at the bottom to what is still to come.
class PackJourneyPage final : public MenuPageWithTitle {
 public:
  void Initialize() override;
  void Resize() override;

 private:
  ItemPackEntry& AddEntry(const std::string& path);
  void AddItemPack(int packIndex);
  static ItemPackLook LookOf(int packIndex);
  void UpdateItemPacks();
  void LoadPacksInSight();
  // Brings the newest pack that the player has to the middle.
  void ShowNewestPack();

  struct ItemPackRow {
    int PackIndex;
    Ref<ItemPackEntry> Entry;
    ItemPackLook Look;
  };
  std::vector<ItemPackRow> _itemPacks;
  Subscription _packReady, _secondPassed, _scrolled;
  Ref<VerticalScrollableArea> _scrollableArea;
  Ref<VerticalDefaultScrollContent> _content;
  Ref<VerticalScrollableNavigationButtonsController> _navigationButtonsController;
  Subscription _pageChange;
  FIELDS(MenuPageWithTitle, _scrollableArea, _content, _navigationButtonsController)
};
}  // namespace game
