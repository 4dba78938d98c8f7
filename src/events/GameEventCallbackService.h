#pragma once
#include <vector>

#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"

namespace card::protobuf::messages {
class EventVersionDatum;
}

namespace game {
class IEventService;

// Finds one or all of the live events that are set up. Events register themselves.
class GameEventCallbackService final : public Service<GameEventCallbackService, ServiceScopeType::ApplicationScope> {
 public:
  void Register(IEventService& event);
  void Deregister(IEventService& event);

  // Null for a type that is not set up.
  IEventService* FindEvent(int eventType) const;
  void SetEventTutorialAsShown(int eventType);
  void AddFocusInCommands(CommandList& commands);
  // Which events the game has, and in which version, so that the server sends only what is new.
  std::vector<card::protobuf::messages::EventVersionDatum> GetLatestVersionData() const;

 private:
  std::vector<IEventService*> _events;
};
}  // namespace game
