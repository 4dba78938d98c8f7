#pragma once
#include "player/GameLogicCallbackService.h"

namespace game {
// Base of services that hear of levels. They listen from Initialize on, because a constructor would add them before
// they are whole; whoever overrides one of these two calls it as well.
template <class T, ServiceScopeType Home, ListenerPlace Place = ListenerPlace::Logic>
class ControllerInjectorBase : public Service<T, Home>, public IGameLogicListener {
 public:
  virtual void Initialize() { GameLogicCallbackService::Instance().Register(*this, Place); }
  void Destroy() override {
    if (auto* callbacks = GameLogicCallbackService::Find()) callbacks->Deregister(*this);
  }
};
}  // namespace game
