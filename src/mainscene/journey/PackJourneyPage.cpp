#include "mainscene/journey/PackJourneyPage.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "levels/packs/PackJourneyService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/journey/ItemPackEntry.h"
#include "mainscene/journey/ItemPackLook.h"
#include "mainscene/pages/Pages.h"
#include "player/InventoryService.h"
#include "system/DeviceUtils.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"
#include "ui/scroll/VerticalScrollableNavigationButtonsController.h"

namespace game {
COMPONENT(PackJourneyPage);

// From the first pack on, which is on no list.
static int NewestPack() {
  return PackJourneyService::Instance().GetNextItemPackToUnlockIndex();
}

void PackJourneyPage::Initialize() {
  const auto& journey = PackJourneyService::Instance();
  const int count = int(journey.GetAllItemPacks().size());
  ItemPackEntry& comingSoon = AddEntry("UI/MainScene/Page/PackJourneyPage/ItemPackLocked");
  comingSoon.SetPackData(FastLocalize::Get("coming_soon"), "");
  comingSoon.SetRemainingTime(journey.GetUpcomingPackAvailableTimeInSeconds());
  for (int index = count - 1; index >= 0; --index) AddItemPack(index);
  AddEntry(ItemPackLook::OwnEntry(PackJourneyService::FirstPackIndex))
      .SetPackData(FastLocalize::Get("item_pack_default"), "");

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
void PackJourneyPage::AddItemPack(int packIndex) {
  const auto& journey = PackJourneyService::Instance();
  const PackJourneyItemPack& pack = *journey.TryGetItemPack(packIndex);
  // PENDING(assets): whether the pack's own row is loaded, which it is when it comes into sight; whether there is space
  // for downloads; and another row (VerticalDefaultScrollContent.ReplaceChild) when the pack has arrived
  const auto look = ItemPackLook::Of({.PackIndex = packIndex,
                                      .UnlockLevel = pack.UnlockLevel,
                                      .CurrentLevel = InventoryService::Instance().CurrentLevel(),
                                      .IsUnlocked = journey.IsPackUnlocked(packIndex),
                                      .IsDownloaded = pack.IsDownloaded(),
                                      .HasConnection = NetworkUtils::IsThereConnection()});
  AddEntry(look.Template).SetPackData(pack.GetPackName(), look.InfoText);
}

void PackJourneyPage::ShowNewestPack() {
  const float place = _content->EntryPosition(_content->EntryCount() - 1 - NewestPack()).y;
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
  if (_content->EntryCount() > 0) ShowNewestPack();
}
}  // namespace game
