#include "gameplay/hud/GameplayEventItemCounter.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/visuals/MarathonKeyIcon.h"

namespace game {
COMPONENT(GameplayMarathonCounter);
COMPONENT(GameplayTeamChestCounter);
COMPONENT(GameplayTeamBattleCounter);

void GameplayEventItemCounter::Initialize() {
  Object().SetActive(false);
}
void GameplayEventItemCounter::Reset() {
  Object().SetActive(false);
  _delayedCount = 0;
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

void GameplayMarathonCounter::Initialize() {
  GameplayEventItemCounter::Initialize();
  _keyIcon->UpdateView();
}
void GameplayMarathonCounter::Reset() {
  GameplayEventItemCounter::Reset();
  _keyIcon->UpdateView();
}
int GameplayMarathonCounter::GetCurrentGainedProgress() const {
  const int gained = 0;  // PENDING(events): CurrentGainedProgress of the marathon
  return gained - DelayedCount();
}
int GameplayTeamChestCounter::GetCurrentGainedProgress() const {
  const int gained = 0;  // PENDING(events): CurrentGainedProgress of the team chest
  return gained - DelayedCount();
}
int GameplayTeamBattleCounter::GetCurrentGainedProgress() const {
  const int gained = 0;  // PENDING(events): GainedProgressInLevel of the team battle
  return gained - DelayedCount();
}
}  // namespace game
