#pragma once
#include <array>
#include <memory>
#include <vector>

#include "engine/core/Single.h"
#include "foundation/scopes/ServiceScope.h"

namespace game {
// Opens and closes the scopes in which services live, one of each type at a time. The game has one ScopeManager beside
// its engine; a test that needs services makes its own (tests/support/GameWorld.h).
class ScopeManager : public Single<ScopeManager>, public Life {
 public:
  static constexpr int ScopeIdNotExist = -1;
  static constexpr int ScopeIdNone = -2;
  // The scopes that close with their scene. Only one of them is open at a time.
  static constexpr ServiceScopeType SceneScopeTypes[] = {
      ServiceScopeType::MainSceneScope, ServiceScopeType::GameplayScope, ServiceScopeType::RescueGameplayScope};

  // Closes what is still open, as OnQuit does.
  ~ScopeManager() override;

  void CreateScope(ServiceScopeType type);
  void DestroyScope(ServiceScopeType type);
  bool IsScopeActive(ServiceScopeType type) const { return bool(Slot(type)); }
  // The id of the open scope of this type. Code that waits for something can keep it: when the id has changed, the
  // scope has been closed and opened again.
  int GetScopeId(ServiceScopeType type) const;
  std::vector<ServiceScopeType> GetActiveScopeTypes() const;
  // Logs an error and returns null when the scope is not open.
  ServiceScope* GetServiceScope(ServiceScopeType type) const;
  // Makes a task that ends with the scope. When the scope is not open, this logs an error, and the task never runs.
  Task CreateTask(ServiceScopeType type, Routine routine, TaskRules rules = {});

  // Called by Service and ComponentService: returns the scope, or throws an error that names the service.
  ServiceScope& HomeOf(const std::type_info& service, ServiceScopeType home,
                       std::source_location place = std::source_location::current()) const;
  template <class T>
  static T* FindService(ServiceScopeType home) {
    const ScopeManager* manager = Find();
    return manager && manager->IsScopeActive(home) ? manager->Slot(home)->template GetService<T>() : nullptr;
  }

  // Begins the game anew; refused while the scene changes.
  void Restart();
  // The same, but waits until a running change of scenes is over. Used after a change of the player, for example.
  void WaitAndRestart();
  // The second half of a restart: closes all scopes except the general application scope and starts the game again.
  void ResetAllScopes();
  // Closes everything, because the process ends.
  void OnQuit();
  // True while all scopes close. Services need not clean up after themselves then.
  bool AreScopesClosing() const { return _areScopesClosing; }

  Event<ServiceScopeType> OnScopeCreated, OnScopeDestroyed;

 private:
  const std::unique_ptr<ServiceScope>& Slot(ServiceScopeType type) const { return _scopes.at(size_t(type)); }
  void DestroyMainScopes();

  std::array<std::unique_ptr<ServiceScope>, ServiceScopeTypeCount> _scopes;
  int _scopeIdCounter = 0;
  bool _areScopesClosing = false;
};
}  // namespace game
