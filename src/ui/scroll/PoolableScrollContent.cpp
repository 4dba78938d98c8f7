#include "ui/scroll/PoolableScrollContent.h"

#include <algorithm>
#include <ranges>

#include "engine/scene/ComponentClass.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(PoolableScrollContent);

Ref<PoolableScrollEntry> PoolableScrollContent::Add(std::unique_ptr<PoolableScrollEntry> added, bool spawnView,
                                                    int priority) {
  PoolableScrollEntry& row = *added;
  const Ref<PoolableScrollEntry> kept = &row;
  row._destroyed = row._data->OnDataDestroy.Subscribe({&row, [this, &row] { RemoveChild(row, true, true); }});
  const int index = _entries.Add(std::move(added), priority);
  row._from = row._to = row._position = -(_contentSize + row._size.y / 2);
  _contentSize += row._size.y;
  if (index < EntryCount() - 1) RecalculateChildrenPositions(false);
  if (spawnView && kept) Show(row);
  return kept;
}
void PoolableScrollContent::Show(PoolableScrollEntry& row) {
  if (row._view) return;
  _seen.push_back(&row);
  const Ref<PoolableScrollEntry> kept = &row;
  row.Spawn(Object());
  if (!kept || !row._view) return;  // the row had nothing to show, and has left the list
  // The buttons of the row can be touched only inside the window.
  auto* window = dynamic_cast<VerticalPoolableScrollableMaskArea*>(GetScrollableArea());
  for (auto* touched : row._view->Object().GetAllInTree<InteractableObject>()) touched->SetTargetMask(window);
}

void PoolableScrollContent::RemoveChild(PoolableScrollEntry& entry, bool animateDestroy, bool animateReposition) {
  if (const auto view = entry._view; view && animateDestroy) {
    entry._view = nullptr;
    view->PlayDisappearAnimation(Direction::Up, {view.Get(), [view] { view->Recycle(); }});
  }
  entry.Recycle();
  const auto isIt = [&](int i) { return _entries[i].get() == &entry; };
  _entries.RemoveAt(*std::ranges::find_if(std::views::iota(0, EntryCount()), isIt));
  RecalculateChildrenPositions(animateReposition);
  if (ScrollableArea* area = GetScrollableArea()) area->ReturnToEnd();
}
void PoolableScrollContent::RemoveAllChildren() {
  _closingUp.Kill();
  for (const auto& row : std::exchange(_seen, {}))
    if (row) row->Recycle();
  _entries.Clear();
  _contentSize = 0;
  _firstActiveEntryIndex = _lastActiveEntryIndex = -1;
}

void PoolableScrollContent::RecalculateChildrenPositions(bool animateReposition) {
  _contentSize = 0;
  for (const auto& row : _entries) {
    row->_from = row->_position;
    row->_to = -(_contentSize + row->_size.y / 2);
    _contentSize += row->_size.y;
  }
  _closingUp.Kill();
  if (animateReposition)
    _closingUp =
        Tween::To(this, [] { return 0.f; }, [this](float way) { PlaceRows(way); }, 1, 0.175f).SetEase(Ease::OutCubic);
  else
    PlaceRows(1);
  OnRecalculatePositions();
}
void PoolableScrollContent::PlaceRows(float way) {
  for (const auto& row : _entries) row->UpdatePosition(Lerp(row->_from, row->_to, way));
  UpdateVisibilityOfEntries();
}

void PoolableScrollContent::UpdateVisibilityOfEntries() {
  const ScrollableArea* area = GetScrollableArea();
  if (!area) return;
  const float middle = area->WindowCentre().y - Object().LocalPosition().y, half = area->Window().Size().y / 2;
  const float top = middle + half + _topViewOffset, bottom = middle - half - _bottomViewOffset;
  const auto isAbove = [top](const PoolableScrollEntry& row) { return row._position - row._size.y / 2 > top; };
  const auto isBelow = [bottom](const PoolableScrollEntry& row) { return row._position + row._size.y / 2 < bottom; };

  std::erase_if(_seen, [&](const Ref<PoolableScrollEntry>& row) {
    if (row && !isAbove(*row) && !isBelow(*row)) return false;
    if (row) row->Recycle();
    return true;
  });
  // Rows are sorted by position, also while they close up, so a binary search finds the first one in sight.
  const auto all = std::views::iota(0, EntryCount());
  const int first = int(std::ranges::partition_point(all, [&](int i) { return isAbove(*_entries[i]); }) - all.begin());
  int next = first;
  while (next < EntryCount() && !isBelow(*_entries[next])) {
    const Ref<PoolableScrollEntry> row = _entries[next].get();
    Show(*row);
    if (row) ++next;  // otherwise the row has left the list, and the next one has its index
  }
  _firstActiveEntryIndex = next > first ? first : -1;
  _lastActiveEntryIndex = next > first ? next - 1 : -1;
}
}  // namespace game
