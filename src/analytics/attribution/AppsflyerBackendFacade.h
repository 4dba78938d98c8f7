#pragma once
#include <memory>
#include <set>

#include "backend/CommandGroup.h"
#include "database/dao/AppsFlyerEventDao.h"
#include "foundation/scopes/Service.h"

namespace game {
// Has the game server pass attribution events on. It can do so only when it knows the device, which needs an
// advertising id; until then the events wait.
class AppsflyerBackendFacade final : public Service<AppsflyerBackendFacade, ServiceScopeType::ApplicationScope> {
 public:
  // Adds a command that tells the server of the device. If the advertising id is not known yet, the command is sent as
  // soon as it is.
  void TryAddUpdateDeviceMetadataCommand(CommandList& commands);
  void TrySendUpdateDeviceMetadataCommand();
  void OnDeviceMetadataUpdated();

  // Leaves out events that were sent and not answered yet.
  void SendEvents(const AppsFlyerEventDao::Rows& events);

 private:
  std::shared_ptr<Command> TryGetDeviceMetadataUpdateCommand();

  std::set<int> _eventsBeingSent;
  AppsFlyerEventDao::Rows _pendingEvents;
  bool _isDeviceMetadataValid = false;
  Subscription _advertisingIdUpdated;
};
}  // namespace game
