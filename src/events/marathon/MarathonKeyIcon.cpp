/*
 * Picks the sprite by the distance of the goal's item type from MarathonKey1ItemIndex, so
 * _keyIcons must follow the order of those types.
 */
#include "events/marathon/MarathonKeyIcon.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/marathon/MarathonEventService.h"
#include "levels/data/ItemTypeService.h"

namespace game {
COMPONENT(MarathonKeyIcon);

void MarathonKeyIcon::UpdateView() {
  const int key = MarathonEventService::Instance().GetCurrentGoalType() - ItemTypeService::MarathonKey1ItemIndex;
  _icon->SetSprite(_keyIcons.at(size_t(key)));
}
}  // namespace game
