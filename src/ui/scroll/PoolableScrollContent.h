#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/containers/PriorityList.h"
#include "ui/scroll/PoolableScrollEntry.h"
#include "ui/scroll/ScrollContent.h"

namespace game {
// A list of any length: only rows in sight have a view, which comes from the pool of their template. The list must lie
// in a PoolableScrollableArea.
//   auto* row = Template::At("UI/MemberRow").Root->Get<MemberRow>();
//   for (const auto& member : members) content.AddChild(*row, std::make_shared<MemberData>(member));
//   area.ScrollContentToStart();  // rows get their views with the first movement
class PoolableScrollContent : public ScrollContent {
 public:
  void Destroyed() override { RemoveAllChildren(); }

  // Rows of a higher priority stand above the others, those of equal priority in the order in which they were added.
  // With `spawnView` the row has a view at once, so that it can be animated. Returns null if the row has left the list
  // while its view was made.
  template <class Data>
  Ref<PoolableScrollEntry> AddChild(PoolableScrollEntryView<Data>& protoform,
                                    std::shared_ptr<std::type_identity_t<Data>> data, bool spawnView = false,
                                    int priority = -1) {
    return Add(std::make_unique<PoolableScrollEntry>(protoform, std::move(data)), spawnView, priority);
  }
  // `animateDestroy` plays the disappear animation of the row's view, `animateReposition` lets the rows below slide up.
  void RemoveChild(PoolableScrollEntry& entry, bool animateDestroy, bool animateReposition);
  void RemoveAllChildren();

  // Raised when a row has come between others or has gone.
  Event<> OnRecalculatePositions;

  const PoolableScrollEntry& GetEntry(int index) const { return *_entries[index]; }
  // An empty list counts as visible.
  bool IsFirstEntryVisible() const { return EntryCount() == 0 || _entries[0]->View(); }
  bool IsLastEntryVisible() const { return EntryCount() == 0 || _entries[EntryCount() - 1]->View(); }
  int FirstActiveEntryIndex() const { return _firstActiveEntryIndex; }
  // Gives views to rows that have come into sight, and takes them from the others.
  virtual void UpdateVisibilityOfEntries();

  float GetHeight() const override { return _contentSize; }
  void OnScroll() override { UpdateVisibilityOfEntries(); }
  int GetLastIndex() const override { return _lastActiveEntryIndex; }
  int EntryCount() const override { return _entries.Count(); }
  Vec2 EntryPosition(int index) const override { return {0, _entries[index]->Position()}; }

 private:
  Ref<PoolableScrollEntry> Add(std::unique_ptr<PoolableScrollEntry> added, bool spawnView, int priority);
  void Show(PoolableScrollEntry& row);
  void RecalculateChildrenPositions(bool animateReposition);
  void PlaceRows(float way);

  float _topViewOffset = 0, _bottomViewOffset = 0;  // rows so far outside the window keep their views
  PriorityList<std::unique_ptr<PoolableScrollEntry>> _entries;
  std::vector<Ref<PoolableScrollEntry>> _seen;  // those with a view
  float _contentSize = 0;
  int _firstActiveEntryIndex = -1, _lastActiveEntryIndex = -1;  // -1 if no row is in sight
  Tween _closingUp;
  FIELDS(ScrollContent, _topViewOffset, _bottomViewOffset)
};
}  // namespace game
