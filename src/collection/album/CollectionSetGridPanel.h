#pragma once
#include <vector>

#include "collection/cards/CardCatalogue.h"
#include "engine/scene/Component.h"

namespace game {
class CollectionSetEntryView;
class GridScrollContent;
class VerticalScrollableMaskArea;

// The fifteen sets of the album, three in a row.
class CollectionSetGridPanel final : public Component {
 public:
  // Makes all sets anew, for another season.
  void Fill();
  void Clear();
  bool IsFilled() const { return !_sets.empty(); }
  // The room that the panel has, in the space of its parent.
  void SetRoom(Rect room);
  void ScrollToFirstSetNotCompleted();

  // Only while it is filled.
  CollectionSetEntryView& EntryOf(SetId set) const;
  const std::vector<Ref<CollectionSetEntryView>>& Entries() const { return _sets; }

  // ---- For CollectionTutorial, which scrolls from the bottom to the top, and then lets the player touch the first
  // set.
  void ScrollToBottom();
  void ScrollToTop(float seconds);
  // While scrolling is disabled, the first set can be touched wherever it is.
  void SetScrollEnabled(bool isEnabled);

 private:
  Ref<VerticalScrollableMaskArea> _scrollableArea;
  Ref<GridScrollContent> _setGridScrollContent;
  std::vector<Ref<CollectionSetEntryView>> _sets;  // by SetId::Index
  FIELDS(Component, _scrollableArea, _setGridScrollContent)
};
}  // namespace game
