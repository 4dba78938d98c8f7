/*
 * Builds the road of packs from top to bottom: what is still to come, the listed packs from last
 * to first, and the default pack. Every second, and whenever a pack becomes ready, the look of
 * each row is worked out again, and only rows that differ are changed. Scrolling and these updates
 * also load unlocked packs whose placeholder is in sight; once such a pack is ready, its own row
 * takes the place of the placeholder. The order in which Initialize adds the rows is what
 * ShowNewestPack counts on.
 */
#include "mainscene/journey/PackJourneyPage.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "levels/packs/ItemPackAssetManagementService.h"
#include "levels/packs/PackJourneyService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/journey/ItemPackEntry.h"
#include "mainscene/journey/ItemPackLook.h"
#include "mainscene/pages/HomePageEntry.h"
#include "mainscene/pages/Pages.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"
#include "system/DeviceUtils.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"
#include "ui/scroll/VerticalScrollableNavigationButtonsController.h"

namespace game {
COMPONENT(PackJourneyPage);
static const Listed<HomePageEntry> Entry{{.At = Pages::PackJourneyPageIndex,
                                          .Template = "UI/MainScene/Page/PackJourneyPage",
                                          .Icon = "Kit/NavJourney",
                                          .Term = "page_journey"}};

// The index of the newest pack that the player has, counted from the default pack, which is not in the list.
static int NewestPack() {
  // The list leaves out the default pack, so the list index of the next pack is also the number of
  // the newest one owned. If index 2 comes next, list packs 0 and 1 are owned, and the latter is
  // number 2 after the default pack.
  return PackJourneyService::Instance().GetNextItemPackToUnlockIndex();
}

void PackJourneyPage::Initialize() {
  const auto& journey = PackJourneyService::Instance();
  const int count = int(journey.GetAllItemPacks().size());
  ItemPackEntry& comingSoon = AddEntry("UI/MainScene/Page/PackJourneyPage/ItemPackLocked");
  comingSoon.SetPackData(FastLocalize::Get("coming_soon"), "");
  // Zero means that no time is known; the row then stays without an info line.
  if (const int64_t nextPack = journey.GetUpcomingPackAvailableTimeInSeconds()) comingSoon.SetRemainingTime(nextPack);
  // Backwards, because the first child is at the top and the road starts at the bottom.
  for (int index = count - 1; index >= 0; --index) AddItemPack(index);
  AddEntry(ItemPackLook::OwnEntry(PackJourneyService::FirstPackIndex))
      .SetPackData(FastLocalize::Get("item_pack_default"), "");
  _packReady = ItemPackAssetManagementService::Instance().OnItemPackAssetBundleReady.Subscribe(
      {this, [this](int) { UpdateItemPacks(); }});
  _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { UpdateItemPacks(); }});
  _scrolled = _scrollableArea->OnScroll.Subscribe({this, [this](float, bool) { LoadPacksInSight(); }});

  ShowNewestPack();
  _navigationButtonsController->Initialize(*_scrollableArea, *_content, NewestPack);
  _pageChange = MainSceneUI::Instance().Pages().OnPageChangeStart.Subscribe([](int page, int) {
    if (page == Pages::PackJourneyPageIndex) PackJourneyService::Instance().SendPackJourneyClickEvt();
  });
}

ItemPackEntry& PackJourneyPage::AddEntry(const std::string& path) {
  auto& entry = Instantiate<ItemPackEntry>(path, &_content->Object());
  _content->AddChild(*entry.Object().Get<RectFrame>());
  return entry;
}
ItemPackLook PackJourneyPage::LookOf(int packIndex) {
  const auto& journey = PackJourneyService::Instance();
  const auto& packs = ItemPackAssetManagementService::Instance();
  // The result is used without a check, so the index must be one from the list, as in the loop of
  // Initialize.
  const PackJourneyItemPack& pack = *journey.TryGetItemPack(packIndex);
  return ItemPackLook::Of({.PackIndex = packIndex,
                           .UnlockLevel = pack.UnlockLevel,
                           .CurrentLevel = InventoryService::Instance().CurrentLevel(),
                           .IsUnlocked = journey.IsPackUnlocked(packIndex),
                           .IsDownloaded = pack.IsDownloaded(),
                           .DownloadProgress = packs.GetDownloadProgress(packIndex),
                           .IsEntryLoaded = packs.IsPackReady(packIndex),
                           .HasConnection = NetworkUtils::IsThereConnection(),
                           .HasSpace = AssetManagementUtils::IsThereEnoughMemoryToDownload()});
}
void PackJourneyPage::AddItemPack(int packIndex) {
  const ItemPackLook look = LookOf(packIndex);
  ItemPackEntry& entry = AddEntry(look.Template);
  entry.SetPackData(PackJourneyService::Instance().TryGetItemPack(packIndex)->GetPackName(), look.InfoText);
  // The look is kept so that later updates can tell whether anything has changed.
  _itemPacks.push_back({packIndex, &entry, look});
}

// While a pack is downloaded, its row shows the progress. The row that replaces it comes with the pack.
void PackJourneyPage::UpdateItemPacks() {
  for (ItemPackRow& row : _itemPacks) {
    const ItemPackLook look = LookOf(row.PackIndex);
    if (look == row.Look) continue;
    // A new percentage changes only the text and keeps the row object. A new template, as when a
    // download ends, needs a new object.
    if (look.Template != row.Look.Template) {
      auto& entry = Instantiate<ItemPackEntry>(look.Template, &_content->Object());
      // The new row takes over the old one's place among the children, so the count that
      // ShowNewestPack uses stays right. The row must then point to the new entry, since the lines
      // below and LoadPacksInSight work with it.
      _content->ReplaceChild(*row.Entry->Object().Get<RectFrame>(), *entry.Object().Get<RectFrame>());
      row.Entry = &entry;
    }
    row.Look = look;
    row.Entry->SetPackData(PackJourneyService::Instance().TryGetItemPack(row.PackIndex)->GetPackName(), look.InfoText);
  }
  // A row may just have become a placeholder while in sight, and without this call it would wait
  // for the next scroll or second.
  LoadPacksInSight();
}
// The row of an unlocked pack comes with the pack, which is loaded only when its place is in sight.
void PackJourneyPage::LoadPacksInSight() {
  // The window's centre is relative to the area, so the area's position is added to compare it
  // with the positions of the rows.
  const float middle = _scrollableArea->Object().Position().y + _scrollableArea->Window().Center().y;
  const float half = _scrollableArea->Window().Size().y / 2;
  // The packs are gathered first and loaded after the loop. A pack that is ready at once would
  // lead back through UpdateItemPacks into this method while the rows are being read.
  std::vector<int> wanted;
  for (const ItemPackRow& row : _itemPacks) {
    const auto& frame = *row.Entry->Object().Get<RectFrame>();
    // Any overlap counts. With a window 10 high and a row 2 high, the centres must be less than 6
    // apart.
    const bool isInSight = std::abs(frame.Object().Position().y - middle) < half + frame.Size().y / 2;
    if (isInSight && row.Look.Template == ItemPackLook::LoadingEntry) wanted.push_back(row.PackIndex);
  }
  for (const int pack : wanted) ItemPackAssetManagementService::Instance().LoadPack(pack);  // may replace the rows
}

void PackJourneyPage::ShowNewestPack() {
  // The default pack is the last entry and the coming one is entry 0. With 10 listed packs there
  // are 12 entries, so newest pack 3 is at 12 - 1 - 3 = 8, which is list pack 2.
  const float place = _content->EntryPosition(_content->EntryCount() - 1 - NewestPack()).y;
  // The content moves the opposite way to bring an entry to the middle, hence the minus.
  _scrollableArea->ScrollContentToPositionImmediate(-place);
}

void PackJourneyPage::Resize() {
  const Rect room = ResizeMainView();
  _scrollableArea->Object().SetLocalPosition(Vec3(room.Centre(), 0));
  _scrollableArea->Window().SetSize({room.Width, room.Height, 0});
  constexpr float fromEdge = 0.9f;
  const float right = room.Right() - fromEdge;
  _navigationButtonsController->TopButton().Object().SetLocalPosition({right, room.Top() - fromEdge, 0});
  _navigationButtonsController->BottomButton().Object().SetLocalPosition({right, room.Y + fromEdge, 0});
  // A resize can come before Initialize has added any rows, and then there is no entry to look up.
  // Later it returns to the newest pack, wherever the player had scrolled.
  if (_content->EntryCount() > 0) ShowNewestPack();
}
}  // namespace game
