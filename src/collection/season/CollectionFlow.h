#pragma once
#include "collection/album/CollectionTutorial.h"
#include "player/ControllerInjectorBase.h"
#include "player/InventoryType.h"
#include "system/FocusService.h"

namespace game {
// By what the home screen leads through a season of the card collection: the lesson of the first one, its start and its
// end.
class CollectionFlow final
    : public ControllerInjectorBase<CollectionFlow, ServiceScopeType::ApplicationScope, ListenerPlace::Tutorials> {
 public:
  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnLevelEnd() override { CollectionTutorial::TryRegister(); }

  // Tells of the season, whether or not the lesson about it follows. Its present is the player's when this returns.
  static void OpenStart();
  // The present that comes with a start or a new stage. It is opened already, and waits in CardPacks under that claim.
  static Routine ShowFreePack(InventoryType pack, std::string claim);

 private:
  static void RegisterPopups();
  Subscription _stateChanged;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
