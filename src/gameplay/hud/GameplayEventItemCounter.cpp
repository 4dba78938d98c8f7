/*
 * Shows or hides an event's counter and works out its number from the item's total gain less the
 * items still flying towards it.
 */
#include "gameplay/hud/GameplayEventItemCounter.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "gameplay/items/EventItem.h"

namespace game {
COMPONENT(GameplayEventItemCounter);

void GameplayEventItemCounter::Initialize() {
  Object().SetActive(false);
}
void GameplayEventItemCounter::Reset() {
  Object().SetActive(false);
  _delayedCount = 0;
}

int GameplayEventItemCounter::GetCurrentGainedProgress() const {
  const EventItem* item = EventItem::Find(_itemType);
  // With 5 gained and 2 on their way the counter shows 3. Without a matching event item it is 0,
  // and ShowCounterIfRequired leaves the counter hidden.
  return item ? item->Gained() - _delayedCount : 0;
}
void GameplayEventItemCounter::ShowCounterIfRequired() {
  if (GetCurrentGainedProgress() > 0) UpdateCounter();
}
void GameplayEventItemCounter::UpdateCounter() {
  Object().SetActive(true);
  _counterText->SetText(std::to_string(GetCurrentGainedProgress()));
}
Vec3 GameplayEventItemCounter::GetIconPosition() const {
  return _iconSprite->Object().Position();
}
}  // namespace game
