#pragma once
#include <vector>

#include "engine/scene/RectFrame.h"
#include "foundation/Namespace.h"

namespace game {
// A row with room for a few entries. Those of a row that is not full gather in the middle, or stand from one side on as
// if it were.
enum class RowAlignment { Left, Center, Right };

class EquallySpacedRowView final : public Component {
 public:
  // Empties the row; what stood in it stays where it is.
  void Initialize(Vec2 size, int desiredColumnCount, RowAlignment contentAlignment);
  // The entry hangs below the row from now on.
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
