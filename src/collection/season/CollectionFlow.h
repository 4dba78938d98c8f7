#pragma once
#include "collection/album/CollectionTutorial.h"
#include "player/ControllerInjectorBase.h"
#include "player/InventoryType.h"
#include "system/FocusService.h"

namespace game {
// Shows a season of the card collection on the home screen: its tutorial for a new player, its start and its end.
class CollectionFlow final
    : public ControllerInjectorBase<CollectionFlow, ServiceScopeType::ApplicationScope, ListenerPlace::Tutorials> {
 public:
  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnLevelEnd() override { CollectionTutorial::TryRegister(); }

  // Opens the start dialog, with or without a tutorial after it. The free pack is granted when this returns.
  static void OpenStart();
  // Shows the free pack of a season's start or of a new stage. It is opened already, and waits in CardPacks under
  // `claim`.
  static Routine ShowFreePack(InventoryType pack, std::string claim);

 private:
  static void RegisterPopups();
  Subscription _stateChanged;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
