#include "gameplay/hud/GameplayBottomPanel.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/physics/PhysicsService.h"
#include "gameplay/tray/ItemContainer.h"
#include "gameplay/tray/MatchService.h"
#include "startup/CameraService.h"

namespace game {
COMPONENT(GameplayBottomPanel);

void GameplayBottomPanel::Initialize() {
  Object().SetLocalPosition({0, CameraService::Instance().GetBottomPosition(true), 0});
  for (size_t i = 0; i < _itemContainers.size(); ++i) _itemContainers[i]->Initialize(int(i));
  // PENDING(gameplay): the booster buttons and the tray cleaner
}
void GameplayBottomPanel::OnLevelStart() {
  // PENDING(gameplay): the charger of the super ball comes in
}
void GameplayBottomPanel::Reset() {
  for (const auto& cell : _itemContainers) cell->Reset();
  // PENDING(gameplay): the booster buttons, the tray cleaner and the charger of the super ball
}

ItemContainer& GameplayBottomPanel::Cell(int index) const {
  return *_itemContainers.at(size_t(index));
}
ItemContainer& GameplayBottomPanel::FindClosestItemContainer(float x) const {
  return **std::ranges::min_element(_itemContainers, {},
                                    [x](const auto& cell) { return std::abs(cell->PositionX() - x); });
}
void GameplayBottomPanel::UpdateItemContainerShadows(bool smoothUpdate) {
  for (const auto& cell : _itemContainers) cell->UpdateShadow(smoothUpdate);
}
void GameplayBottomPanel::PlayLastSpaceWarning() {
  _itemContainers.back()->StartWarningLoopSequence();
}
void GameplayBottomPanel::StopLastSpaceWarning() {
  _itemContainers.back()->StopWarningLoopSequence();
}
void GameplayBottomPanel::ClearBottomPanel(float) {
  // PENDING(gameplay): ContainerCleanerBooster.Play throws them one after another, at that speed
  GameplayPhysicsService::Instance().StartPhysics();
  for (MatchItem* item : MatchService::Instance().GetAllItemsForCleanerBooster()) item->ThrowToBoard({});
  GameplayPhysicsService::Instance().StopPhysicsAfterWait();
}
}  // namespace game
