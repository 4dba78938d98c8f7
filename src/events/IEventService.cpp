#include "events/IEventService.h"

#include "database/dao/GeneralDao.h"
#include "events/GameEventCallbackService.h"
#include "player/InventoryService.h"

namespace game {
IEventService::~IEventService() {
  if (auto* events = GameEventCallbackService::Find()) events->Deregister(*this);
}
bool IEventService::IsLevelRequirementHasPassed() {
  return InventoryService::Instance().CurrentLevel() >= UnlockLevel();
}
bool IEventService::ShouldShowTutorial() {
  return IsEligible() && IsLevelRequirementHasPassed() &&
         !GeneralDao::Instance().DidShowEventTutorialBefore(GetEventType());
}
void IEventService::SetTutorialAsShown() {
  GeneralDao::Instance().SetEventTutorialAsShown(GetEventType());
}
}  // namespace game
