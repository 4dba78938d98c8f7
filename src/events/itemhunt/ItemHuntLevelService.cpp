#include "events/itemhunt/ItemHuntLevelService.h"

#include "engine/text/TextRenderer.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "gameplay/GameplayActionService.h"
#include "gameplay/hud/GameplayItemHuntContainer.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "player/GameplayCacheService.h"

namespace game {
void ItemHuntLevelService::TryBegin() {
  if (!ScopeManager::Instance().IsScopeActive(ServiceScopeType::LevelSessionScope)) return;
  auto& level = Instance();
  const auto count = [&level](int items, ItemCollectType) {
    GameplayCacheService::Instance().ItemHuntProgress += items;
    if (level._isShown) level._onItsWay += items;
  };
  level._collected = GameplayActionService::Instance().OnItemLogicallyCollected.Subscribe({&level, count});
  level._isCounting = true;
  TryShowCounter();
}
void ItemHuntLevelService::TryShowCounter() {
  if (auto* level = Find(); level && level->_isCounting && !level->_isShown) level->ShowCounter();
}
void ItemHuntLevelService::ShowCounter() {
  GameplayUIService::Instance().TopPanel().TryCreateItemHuntCounter();
  auto* counter = GameplayUIService::Instance().TopPanel().ItemHuntContainer();
  if (!counter) return;
  counter->Reset();  // one that the last try has left still has that try's colour
  _isShown = true;
  const auto arrive = [this](int items, ItemCollectType) {
    _onItsWay -= items;
    UpdateCounter();
  };
  _arrived = GameplayActionService::Instance().OnItemVisuallyCollected.Subscribe({this, arrive});
  UpdateCounter();
}
void ItemHuntLevelService::UpdateCounter() const {
  if (auto* counter = GameplayUIService::Instance().TopPanel().ItemHuntContainer())
    counter->UpdateCounter(ItemHuntEventService::Instance().GainedProgress() - _onItsWay, true);
}

void ItemHuntUtils::SetCounterTextColor(TextRenderer& text, bool isBoosted) {
  if (isBoosted) {
    CornerColours colours;
    colours.TopLeft = colours.TopRight = {179 / 255.f, 244 / 255.f, 254 / 255.f, 1};
    colours.BottomLeft = colours.BottomRight = {74 / 255.f, 228 / 255.f, 1, 1};
    text.SetGradient(colours);
  }
  text.SetHasGradient(isBoosted);
}
}  // namespace game
