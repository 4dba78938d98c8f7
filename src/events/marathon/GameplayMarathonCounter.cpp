/*
 * Redraws the key icon after the base counter is set up or reset, so that it fits the event of the
 * moment.
 */
#include "events/marathon/GameplayMarathonCounter.h"

#include "engine/scene/ComponentClass.h"
#include "events/marathon/MarathonKeyIcon.h"

namespace game {
COMPONENT(GameplayMarathonCounter);

void GameplayMarathonCounter::Initialize() {
  GameplayEventItemCounter::Initialize();
  _keyIcon->UpdateView();
}
void GameplayMarathonCounter::Reset() {
  GameplayEventItemCounter::Reset();
  _keyIcon->UpdateView();
}
}  // namespace game
