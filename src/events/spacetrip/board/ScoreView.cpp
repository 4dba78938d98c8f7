/*
 * Shows a score and spawns the item that takes the points to a target. That item is remembered, so
 * that UpdateProgress can pass the multiplied points on to it.
 */
#include "events/spacetrip/board/ScoreView.h"

#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/board/ProgressCollectItem.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"

namespace game {
COMPONENT(ScoreView);

void ScoreView::SetScore(int points) {
  _scoreText->SetText(LocalizationUtils::ToGroupedString(points));
}
// GetProgressTextPosition builds on this point, so a change here also moves the place where
// multiplier and points meet.
Vec3 ScoreView::DropPosition() const {
  return Object().Position() + Vec3(0.15f, -1.38f, 0);
}
void ScoreView::PlayProgressAppearSequence(int points, float delay, Vec3 target, Callback<> onComplete) {
  auto& item = Instantiate<ProgressCollectItem>("SpaceTrip/SpaceTripProgress", &Object());
  _progressCollectItem = &item;
  // Set before the sequence starts, which takes its first path from here.
  item.Object().SetPosition(_collectIcon->Position());
  item.Initialize(points);
  item.PlayCollectSequence(delay, DropPosition(), target, std::move(onComplete));
}
void ScoreView::UpdateProgress(int multiplier, int multipliedPoints) {
  // There is no item to update before the first PlayProgressAppearSequence.
  if (_progressCollectItem) _progressCollectItem->UpdateProgress(multiplier, multipliedPoints);
}
}  // namespace game
