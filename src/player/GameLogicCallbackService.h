#pragma once
#include <functional>
#include <vector>

#include "foundation/scopes/Service.h"

namespace game {
// The order in which listeners are called. Those of one place are called in the order in which they registered.
enum class ListenerPlace {
  PackJourney,
  // Tells the server how far the player was in the won level, so it comes before all that counts wins.
  DynamicLevels,
  // EventServiceBase listens here.
  Events,
  // The default place.
  Logic,
  Rewards,
  WelcomeBack,
  Offers,
  // LevelWonClaimSortService, which grants what else the level brings.
  LevelWonClaims,
  // What the home screen explains after a level.
  Tutorials,
  Analytics,
  // The save of a level is deleted when everybody is done with it.
  Saves,
};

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
  // The player's current level is still the one that he has won.
  virtual void OnBeforeLevelWon() {}
  // From 1 to 3 stars. The player's current level is the next one already; UserService::WonLevelTryCount tells how
  // often he had tried the one before.
  virtual void OnLevelWon(int /*starCount*/) {}
  virtual void OnLevelLost() {}
  // Follows OnLevelWon and OnLevelLost, when everybody has heard of them.
  virtual void OnLevelEnd() {}
  virtual void OnFullSync() {}
  virtual void OnGameStateLoaded() {}
  virtual void OnTimeHack() {}
  virtual void OnRescueLevelStart() {}
  virtual void OnRescueLevelWon() {}
  virtual void OnRescueLevelLost() {}
};

// Tells the game around the levels what happens. Services that listen register when they are initialized and leave when
// they are destroyed. An error in one of them is logged, and the next are called all the same.
class GameLogicCallbackService final : public Service<GameLogicCallbackService, ServiceScopeType::ApplicationScope> {
 public:
  // Whoever registers twice is called twice.
  void Register(IGameLogicListener& listener, ListenerPlace place = ListenerPlace::Logic);
  // Takes back one registration.
  void Deregister(IGameLogicListener& listener);

  // Tell(&IGameLogicListener::OnLevelWon, starCount)
  template <class... A>
  void Tell(void (IGameLogicListener::*notice)(A...), std::type_identity_t<A>... values) {
    ForEach([&](IGameLogicListener& listener) { (listener.*notice)(values...); });
  }

 private:
  friend IGameLogicListener;
  void ForEach(const std::function<void(IGameLogicListener&)>& call);

  struct Registration {
    IGameLogicListener* Listener;
    ListenerPlace Place;
    unsigned Id;  // since a new listener may have the address of one that has left
  };
  std::vector<Registration> _registrations;
  unsigned _lastId = 0;
};
}  // namespace game
