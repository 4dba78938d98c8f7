#include "backend/ServerNews.h"

#include "player/GameLogicCallbackService.h"

namespace game {
ServerNews::ServerNews() {
  const auto tellGameLogic = [](const FullSync&) {
    GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnFullSync);
  };
  _gameLogic = Synced.Subscribe(tellGameLogic, SyncOrder::GameLogic);
}
}  // namespace game
