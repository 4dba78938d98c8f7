#pragma once
#include <vector>

#include "engine/scene/RectFrame.h"
#include "foundation/Namespace.h"

namespace game {
// How a row places its entries while it is not full: spread evenly over its width, or from one side on, where they
// would stand in a full row.
enum class RowAlignment { Left, Center, Right };

class EquallySpacedRowView final : public Component {
 public:
  // Empties the row, but leaves the objects of the old entries where they are.
  void Initialize(Vec2 size, int desiredColumnCount, RowAlignment contentAlignment);
  // Makes the entry a child of the row.
  void AddChild(RectFrame& entry);
  bool HaveExtraSpace() const;

 private:
  void RearrangeEntries();
  float EntriesWidth() const;

  Ref<RectFrame> _rowRectFrame;
  int _desiredColumnCount = 1;
  RowAlignment _contentAlignment = RowAlignment::Center;
  std::vector<Ref<RectFrame>> _entryViews;
  FIELDS(Component, _rowRectFrame)
};
}  // namespace game
