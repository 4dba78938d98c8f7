/*
 * Sets an icon's sprite from a list by number.
 */
#include "foundation/visuals/MarathonKeyIcon.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(MarathonKeyIcon);

void MarathonKeyIcon::UpdateView() {
  constexpr int firstKey = 10001;
  const int goalType = 0;  // PENDING(events): MarathonEventService's GetCurrentGoalType
  // A number below firstKey wraps to a huge size_t, so the one comparison below covers both ends.
  const auto key = size_t(goalType - firstKey);
  _icon->SetSprite(key < _keyIcons.size() ? _keyIcons[key] : nullptr);
}
}  // namespace game
