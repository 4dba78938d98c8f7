#include "backend/ServerNews.h"

#include "player/GameLogicCallbackService.h"

namespace game {
ServerNews::ServerNews() {
  _gameLogic = Synced.Subscribe([](const FullSync&) {
    GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnFullSync);
  }, SyncOrder::GameLogic);
}
}  // namespace game
