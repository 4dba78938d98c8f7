#pragma once
#include "player/ControllerInjectorBase.h"
#include "player/InventoryType.h"

namespace game {
// The popups by which the home screen leads through a season of the card collection: its start and its end.
class CollectionFlow final
    : public ControllerInjectorBase<CollectionFlow, ServiceScopeType::ApplicationScope, ListenerPlace::Tutorials> {
 public:
  void Initialize() override;
  void OnMainSceneInitialize() override;

  // The present that comes with a start or a new stage. It is opened already, and waits in CardPacks under that claim.
  static Routine ShowFreePack(InventoryType pack, std::string claim);

 private:
  static void RegisterPopups();
  Subscription _stateChanged;
};
}  // namespace game
