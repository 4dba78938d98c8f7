/*
 * Lays out entries in a row with equal gaps between them and at both edges. Initialize sets the
 * row and forgets earlier entries, without detaching their objects. AddChild then places all
 * entries anew each time; it does not check the room, so callers ask HaveExtraSpace first.
 */
#include "ui/EquallySpacedRowView.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"

namespace game {
COMPONENT(EquallySpacedRowView);

static float WidthOf(const RectFrame& entry) {
  return entry.Size().x * entry.Object().LocalScale().x;
}

void EquallySpacedRowView::Initialize(Vec2 size, int desiredColumnCount, RowAlignment contentAlignment) {
  _rowRectFrame->SetSize(size);
  _desiredColumnCount = desiredColumnCount;
  _contentAlignment = contentAlignment;
  _entryViews.clear();
}
void EquallySpacedRowView::AddChild(RectFrame& entry) {
  entry.Object().SetParent(&_rowRectFrame->Object(), false);
  _entryViews.push_back(&entry);
  RearrangeEntries();
}
bool EquallySpacedRowView::HaveExtraSpace() const {
  // An empty row has room for anything, even for an entry wider than itself.
  return _entryViews.empty() ||
         (int(_entryViews.size()) < _desiredColumnCount && EntriesWidth() < _rowRectFrame->Size().x);
}

float EquallySpacedRowView::EntriesWidth() const {
  float width = 0;
  for (const auto& entry : _entryViews) width += WidthOf(*entry);
  return width;
}
void EquallySpacedRowView::RearrangeEntries() {
  const bool isCentred = _contentAlignment == RowAlignment::Center;
  const float width = _rowRectFrame->Size().x, side = _contentAlignment == RowAlignment::Right ? -1 : 1;
  const int columns = isCentred ? int(_entryViews.size()) : _desiredColumnCount;
  // Left and right rows reserve all desired columns at the width of the newest entry, so they
  // expect entries of equal width. Centred rows add up the real widths. The list must not be empty
  // here.
  const float taken = isCentred ? EntriesWidth() : WidthOf(*_entryViews.back()) * float(columns);
  const float gap = (width - taken) / float(columns + 1);
  float x = gap - width / 2;
  for (const auto& entry : _entryViews) {
    // In a row 10 wide with 4 columns and entries 2 wide, the gap is 0.4 and the first centres are
    // -3.6 and -1.2. Right alignment mirrors them to 3.6 and 1.2, so the first entry is rightmost.
    entry->Object().SetLocalPosition({side * (x + WidthOf(*entry) / 2), 0, 0});
    x += WidthOf(*entry) + gap;
  }
}
}  // namespace game
