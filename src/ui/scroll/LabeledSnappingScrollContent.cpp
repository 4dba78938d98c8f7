#include "ui/scroll/LabeledSnappingScrollContent.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"
#include "foundation/logging/LogManager.h"
#include "ui/scroll/ScrollableArea.h"

namespace game {
COMPONENT(LabeledSnappingScrollContent);

static float HeightOf(const RectFrame& view) {
  return view.Size().y * view.Object().LocalScale().y;
}

void LabeledSnappingScrollContent::SetBottomEntry(RectFrame& bottomEntry, int correspondingIndex, Vec3 offset) {
  _bottomEntry = {&bottomEntry, correspondingIndex};
  const BoxCollider& window = GetScrollableArea()->Window();
  const float edge = window.Center().y - window.Size().y / 2;
  bottomEntry.Object().SetPosition(window.Object().ToWorld({window.Center().x, edge + HeightOf(bottomEntry) / 2, 0}) +
                                   offset);
  UpdateCopy(_bottomEntry);
}
void LabeledSnappingScrollContent::SetBottomLabelEntry(RectFrame& bottomLabelEntry, int labelIndex, Vec3 offset) {
  if (!_bottomEntry.View)
    return LogManager::LogError(LogTag::Debug, "Bottom label entry is tried to be set when there is no bottom entry.");
  _bottomLabel = {&bottomLabelEntry, labelIndex};
  const float above = (HeightOf(*_bottomEntry.View) + HeightOf(bottomLabelEntry)) / 2;
  bottomLabelEntry.Object().SetPosition(_bottomEntry.View->Object().Position() + Vec3(0, above, 0) + offset);
  UpdateCopy(_bottomLabel);
}

void LabeledSnappingScrollContent::UpdateVisibilityOfEntries() {
  PoolableScrollContent::UpdateVisibilityOfEntries();
  UpdateCopy(_bottomEntry);
  UpdateCopy(_bottomLabel);
}
// Hides the copy when the row itself has come up to its place.
void LabeledSnappingScrollContent::UpdateCopy(const Copy& copy) const {
  if (!copy.View) return;
  constexpr float almostEqual = 0.001f;
  const bool isListed = copy.Index >= 0 && copy.Index < EntryCount();
  copy.View->Object().SetActive(isListed && Object().ToWorld(Vec3(EntryPosition(copy.Index), 0)).y <
                                                copy.View->Object().Position().y - almostEqual);
}
}  // namespace game
