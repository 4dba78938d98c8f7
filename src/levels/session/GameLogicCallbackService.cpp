#include "levels/session/GameLogicCallbackService.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace game {
IGameLogicListener::~IGameLogicListener() {
  if (auto* service = GameLogicCallbackService::Find())
    std::erase_if(service->_registrations, [this](const auto& each) { return each.Listener == this; });
}

void GameLogicCallbackService::Deregister(IGameLogicListener& listener) {
  const auto found = std::ranges::find(_registrations, &listener, &Registration::Listener);
  if (found != _registrations.end()) _registrations.erase(found);
}

// Listeners come and go while they are called: a newcomer waits for the next event, and who has left is passed over.
void GameLogicCallbackService::Call(const char* event, const std::function<void(IGameLogicListener&)>& call) {
  for (const Registration& each : std::vector(_registrations))
    if (std::ranges::find(_registrations, each.Id, &Registration::Id) != _registrations.end())
      Guarded(event, [&] { call(*each.Listener); });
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
