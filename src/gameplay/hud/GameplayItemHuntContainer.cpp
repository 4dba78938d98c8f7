/*
 * Writes the number of found things into a text that can pulse when the number changes, and
 * colours it by whether the event was boosted at level start.
 */
#include "gameplay/hud/GameplayItemHuntContainer.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "events/itemhunt/ItemHuntLevelService.h"

namespace game {
COMPONENT(GameplayItemHuntContainer);

void GameplayItemHuntContainer::Initialize() {
  Reset();
  // Built once and kept, so that UpdateCounter can restart it. It is paused until then, or it
  // would pulse right away.
  _textUpdateSequence = Sequence::Create(this)
                            .Append(Tween::ScaleTo(_counterText->Object(), 1.1f, 0.1f).SetLoops(2, Loop::ThereAndBack))
                            .Keep();
  _textUpdateSequence.Pause();
}
void GameplayItemHuntContainer::Reset() {
  UpdateCounter(0, false);
  UpdateCounterTextColor();
}

void GameplayItemHuntContainer::UpdateCounter(int count, bool playAnimation) {
  _counterText->SetText(std::to_string(count));
  if (playAnimation) _textUpdateSequence.Restart();
}
void GameplayItemHuntContainer::UpdateCounterTextColor() {
  ItemHuntUtils::SetCounterTextColor(*_counterText, ItemHuntEventService::Instance().WasBoostedOnLevelStart());
}
}  // namespace game
