#pragma once
#include <functional>
#include <vector>

#include "foundation/scopes/Service.h"

namespace game {
// Hears what happens to levels and to the game around them. Overrides what it needs.
class IGameLogicListener {
 public:
  IGameLogicListener() = default;
  IGameLogicListener(const IGameLogicListener&) = delete;
  IGameLogicListener& operator=(const IGameLogicListener&) = delete;
  // A listener that is gone is never called, also when it forgot to leave.
  virtual ~IGameLogicListener();

  virtual void OnMainSceneInitialize() {}
  virtual void OnLevelStart() {}
  virtual void OnLevelResume() {}
  // From 1 to 3 stars. The player's current level is the next one already.
  virtual void OnLevelWon(int /*starCount*/) {}
  virtual void OnLevelLost() {}
  // Follows each of the two before.
  virtual void OnLevelEnd() {}
  virtual void OnFullSync() {}
  virtual void OnGameStateLoaded() {}
  virtual void OnTimeHack() {}
  virtual void OnRescueLevelStart() {}
  virtual void OnRescueLevelWon() {}
  virtual void OnRescueLevelLost() {}
};

// Tells the game around the levels what happens. Services that listen register when they are initialized, and are
// called in that order; they leave when they are destroyed. An error in one of them is logged, and the next are called
// all the same.
class GameLogicCallbackService final : public Service<GameLogicCallbackService, ServiceScopeType::ApplicationScope> {
 public:
  // Whoever registers twice is called twice.
  void Register(IGameLogicListener& listener) { _registrations.push_back({&listener, ++_lastId}); }
  // Takes back one registration.
  void Deregister(IGameLogicListener& listener);

  void OnMainSceneInitialize();
  void OnLevelStart();
  void OnLevelResume();
  void OnLevelWon(int starCount);
  void OnLevelLost();
  void OnLevelEnd();
  void OnFullSync();
  void OnGameStateLoaded();
  void OnTimeHack();
  void OnRescueLevelStart();
  void OnRescueLevelWon();
  void OnRescueLevelLost();

 private:
  friend IGameLogicListener;
  void Call(const char* event, const std::function<void(IGameLogicListener&)>& call);

  struct Registration {
    IGameLogicListener* Listener;
    unsigned Id;  // since a newcomer may lie where one lay who has left
  };
  std::vector<Registration> _registrations;
  unsigned _lastId = 0;
};
}  // namespace game
