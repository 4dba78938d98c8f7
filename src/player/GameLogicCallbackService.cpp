#include "player/GameLogicCallbackService.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/TypeName.h"

namespace game {
IGameLogicListener::~IGameLogicListener() {
  if (auto* service = GameLogicCallbackService::Find())
    std::erase_if(service->_registrations, [this](const auto& each) { return each.Listener == this; });
}

void GameLogicCallbackService::Register(IGameLogicListener& listener, ListenerPlace place) {
  _registrations.insert(std::ranges::upper_bound(_registrations, place, {}, &Registration::Place),
                        {&listener, place, ++_lastId});
}
void GameLogicCallbackService::Deregister(IGameLogicListener& listener) {
  const auto found = std::ranges::find(_registrations, &listener, &Registration::Listener);
  if (found != _registrations.end()) _registrations.erase(found);
}

// Listeners may come and go while they are called: a new one waits for the next notice, one that has left is skipped.
void GameLogicCallbackService::ForEach(const std::function<void(IGameLogicListener&)>& call) {
  for (const Registration& each : std::vector(_registrations))
    if (std::ranges::find(_registrations, each.Id, &Registration::Id) != _registrations.end())
      Guarded(TypeName(typeid(*each.Listener)), [&] { call(*each.Listener); });
}
}  // namespace game
