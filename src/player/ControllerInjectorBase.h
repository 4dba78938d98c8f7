#pragma once
#include "player/GameLogicCallbackService.h"

namespace game {
// Base of services that listen to levels. They register in Initialize, because in the constructor they are not
// complete. A service that overrides one of these two functions must call it as well.
template <class T, ServiceScopeType Home, ListenerPlace Place = ListenerPlace::Logic>
class ControllerInjectorBase : public Service<T, Home>, public IGameLogicListener {
 public:
  virtual void Initialize() { GameLogicCallbackService::Instance().Register(*this, Place); }
  void Destroy() override {
    if (auto* callbacks = GameLogicCallbackService::Find()) callbacks->Deregister(*this);
  }
};
}  // namespace game
