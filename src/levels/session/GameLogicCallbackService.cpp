#include "levels/session/GameLogicCallbackService.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace game {
IGameLogicListener::~IGameLogicListener() {
  if (auto* service = GameLogicCallbackService::Find()) std::erase(service->_registeredServices, this);
}

void GameLogicCallbackService::Deregister(IGameLogicListener& listener) {
  if (const auto found = std::ranges::find(_registeredServices, &listener); found != _registeredServices.end())
    _registeredServices.erase(found);
}

// Listeners come and go while they are called: a newcomer waits for the next event, and who has left is passed over.
void GameLogicCallbackService::Call(const char* event, const std::function<void(IGameLogicListener&)>& call) {
  for (IGameLogicListener* listener : std::vector(_registeredServices))
    if (std::ranges::find(_registeredServices, listener) != _registeredServices.end())
      Guarded(event, [&] { call(*listener); });
}

void GameLogicCallbackService::OnMainSceneInitialize() {
  Call("OnMainSceneInitialize", &IGameLogicListener::OnMainSceneInitialize);
}
void GameLogicCallbackService::OnLevelStart() {
  Call("OnLevelStart", &IGameLogicListener::OnLevelStart);
}
void GameLogicCallbackService::OnLevelResume() {
  Call("OnLevelResume", &IGameLogicListener::OnLevelResume);
}
void GameLogicCallbackService::OnLevelWon(int starCount) {
  Call("OnLevelWon", [starCount](auto& listener) { listener.OnLevelWon(starCount); });
}
void GameLogicCallbackService::OnLevelLost() {
  Call("OnLevelLost", &IGameLogicListener::OnLevelLost);
}
void GameLogicCallbackService::OnLevelEnd() {
  Call("OnLevelEnd", &IGameLogicListener::OnLevelEnd);
}
void GameLogicCallbackService::OnFullSync() {
  Call("OnFullSync", &IGameLogicListener::OnFullSync);
}
void GameLogicCallbackService::OnGameStateLoaded() {
  Call("OnGameStateLoaded", &IGameLogicListener::OnGameStateLoaded);
}
void GameLogicCallbackService::OnTimeHack() {
  Call("OnTimeHack", &IGameLogicListener::OnTimeHack);
}
void GameLogicCallbackService::OnRescueLevelStart() {
  Call("OnRescueLevelStart", &IGameLogicListener::OnRescueLevelStart);
}
void GameLogicCallbackService::OnRescueLevelWon() {
  Call("OnRescueLevelWon", &IGameLogicListener::OnRescueLevelWon);
}
void GameLogicCallbackService::OnRescueLevelLost() {
  Call("OnRescueLevelLost", &IGameLogicListener::OnRescueLevelLost);
}
}  // namespace game
