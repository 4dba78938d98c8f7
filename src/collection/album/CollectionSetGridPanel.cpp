/*
 * Builds the album's grid with one entry for each set number and moves the scroll area over it.
 * Fill appends the entries in ascending order of their numbers, and this order is what lets
 * EntryOf find one by index. The scroll position depends on CollectionCardService, which is asked
 * set by set until one is not complete.
 */
#include "collection/album/CollectionSetGridPanel.h"

#include "collection/album/CollectionSetEntryView.h"
#include "collection/cards/CollectionCardService.h"
#include "engine/scene/ComponentClass.h"
#include "ui/scroll/GridScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(CollectionSetGridPanel);

CollectionSetEntryView& CollectionSetGridPanel::EntryOf(SetId set) const {
  return *_sets.at(size_t(set.Index()));
}

void CollectionSetGridPanel::Fill() {
  Clear();
  for (SetId set(1); set.IsSound(); ++set.Number) {
    auto& entry = Instantiate<CollectionSetEntryView>("UI/MainScene/Page/CollectionPage/CollectionPageSetEntry",
                                                      &_setGridScrollContent->Object());
    entry.Initialize(set);
    entry.SetTouchArea(_scrollableArea.Get());
    _setGridScrollContent->AddChild(fmt::format("entry_{}", set.Index()), entry.Object().Get<RectFrame>(),
                                    {.WidthPercentage = 33.3f});
    _sets.push_back(&entry);
  }
  ScrollToFirstSetNotCompleted();
}
void CollectionSetGridPanel::Clear() {
  _setGridScrollContent->RemoveAllChildren();
  // The list is emptied before the first entry is destroyed, so IsFilled is already false while
  // they go.
  for (const auto& set : std::exchange(_sets, {})) set->Object().DestroyNow();
}

void CollectionSetGridPanel::SetRoom(Rect room) {
  _scrollableArea->Object().SetLocalPosition(Vec3(room.Centre(), 0));
  _scrollableArea->Window().SetSize({room.Width, room.Height, 0});
  if (IsFilled()) ScrollToFirstSetNotCompleted();
}
void CollectionSetGridPanel::ScrollToFirstSetNotCompleted() {
  // With sets 1 and 2 complete the loop stops at 3 and scrolls to entry 2. With all complete it
  // ends at 16, which is not sound, and the view stays at the start.
  SetId set(1);
  while (set.IsSound() && CollectionCardService::Instance().CheckAllCardsInSetOwned(set)) ++set.Number;
  _scrollableArea->ScrollContentToStart();
  if (set.IsSound()) _scrollableArea->ScrollContentToEntry(0, set.Index());
}

void CollectionSetGridPanel::ScrollToBottom() {
  _scrollableArea->ScrollContentToBottom();
}
void CollectionSetGridPanel::ScrollToTop(float seconds) {
  _scrollableArea->ScrollContentToSide(seconds, true);
}
void CollectionSetGridPanel::SetScrollEnabled(bool isEnabled) {
  _scrollableArea->SetBusy(!isEnabled);
  // Needs a filled panel, since EntryOf throws on an empty list.
  EntryOf(SetId(1)).SetTouchArea(isEnabled ? _scrollableArea.Get() : nullptr);
}
}  // namespace game
