#pragma once
#include "ui/scroll/PoolableScrollContent.h"

namespace game {
// A ranked list in which the player always sees his own row: while it lies further down, a copy of it stands at the
// lower edge of the window, and above that a copy of the label under which it is listed.
class LabeledSnappingScrollContent : public PoolableScrollContent {
 public:
  // `bottomEntry` is the copy of the row at `correspondingIndex`. It must not be a child of the list, because it stays
  // in place while the list moves.
  void SetBottomEntry(RectFrame& bottomEntry, int correspondingIndex, Vec3 offset = {});
  // Needs a bottom entry. An index of -1 says that the list has no such label; the copy then stays hidden.
  void SetBottomLabelEntry(RectFrame& bottomLabelEntry, int labelIndex, Vec3 offset = {});

  void UpdateVisibilityOfEntries() override;

 private:
  struct Copy {
    Ref<RectFrame> View;
    int Index = -1;
  };
  void UpdateCopy(const Copy& copy) const;
  Copy _bottomEntry, _bottomLabel;
};
}  // namespace game
