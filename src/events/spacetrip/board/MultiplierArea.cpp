/*
 * Reports its multiplier and direction when something enters its collider, and on request sends
 * out an item that carries the multiplier to a target. The callback from Initialize has to be set
 * before the first ball enters.
 */
#include "events/spacetrip/board/MultiplierArea.h"

#include "engine/physics2d/Collider2D.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/board/ProgressMultiplierItem.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"

namespace game {
COMPONENT(MultiplierArea);

void MultiplierArea::Created() {
  _text->SetText(LocalizationUtils::GetLocalizedAmountText(_multiplier));
  _entered = Object().Get<Collider2D>()->Entered.Subscribe(
      {this, [this](Collider2D&) { _onBallEnter(_multiplier, _direction); }});
}
void MultiplierArea::PlayMultiplierCollectSequence(Vec3 target, Callback<> onComplete) {
  auto& item = Instantiate<ProgressMultiplierItem>("SpaceTrip/SpaceTripMultiplier", Object().Parent());
  // Must precede PlayCollectSequence, which starts its path at the item's current position and
  // picks the side of its curve from it.
  item.Object().SetPosition(Object().Position() - Vec3(0, 0.4f, 0));
  item.Initialize(_multiplier);
  item.PlayCollectSequence(target, std::move(onComplete));
}
}  // namespace game
