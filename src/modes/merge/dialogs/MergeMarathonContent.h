#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class HorizontalDefaultScrollContent;
class HorizontalLeftPivotedScrollableArea;
class MergeMarathonEntry;

// The road from the first thing of the main tree to the last, which the player can push sideways.
class MergeMarathonContent final : public Component {
 public:
  // Begins at the last step that was reached.
  void Initialize();
  // Shows anew which steps are done, after that has changed on another device.
  void ShowProgress();
  // `width` is measured from the left edge of the screen. The road begins again at the last step that was reached.
  void ResizeContent(float width);

  MergeMarathonEntry& Step(int level) const;
  bool IsSeen(int level) const;
  // Waits until the step is in sight.
  Routine ScrollTo(int level);
  Routine ScrollToEnd();

 private:
  void ShowCurrentStep();
  // Where the row stands when that step is the first one in sight.
  float PositionOf(int level) const;
  float Width() const;

  Ref<HorizontalLeftPivotedScrollableArea> _scrollableArea;
  Ref<HorizontalDefaultScrollContent> _scrollContent;
  std::vector<Ref<MergeMarathonEntry>> _entries;
  FIELDS(Component, _scrollableArea, _scrollContent)
};
}  // namespace game
