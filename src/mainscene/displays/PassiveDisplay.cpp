#include "mainscene/displays/PassiveDisplay.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/TileView.h"

namespace game {
COMPONENT(PassiveDisplay);

void PassiveDisplay::Initialize(int order, int unlockLevel, const std::string& eventName) {
  Initialize(order);
  _unlockLevel = unlockLevel;
  _eventName = eventName;
  View().ShowText(FastLocalize::Get("unlock_level", unlockLevel));
  Show(true);
}
void PassiveDisplay::GetTouchAction(bool) {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(
      FastLocalize::Get("unlock_level_floating_text", _unlockLevel, _eventName), Vec3(0), SortingLayer::UI);
}
}  // namespace game
