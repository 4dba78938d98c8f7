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

  // Closes what is still open, as OnQuit does.
  ~ScopeManager() override;

  void CreateScope(ServiceScopeType type);
  void DestroyScope(ServiceScopeType type);
  bool IsScopeActive(ServiceScopeType type) const { return bool(Slot(type)); }
  // Who waits for an answer keeps the id: another one later says that the scope has been replaced.
  int GetScopeId(ServiceScopeType type) const;
  std::vector<ServiceScopeType> GetActiveScopeTypes() const;
  // Null, with an error in the log, when it is not active.
  ServiceScope* GetServiceScope(ServiceScopeType type) const;
  // A task that ends with the scope. Without the scope: an error in the log, and a task that never runs.
  Task CreateTask(ServiceScopeType type, Routine routine, TaskRules rules = {});

  // What Service and ComponentService ask: the scope, or an error that names the service.
  ServiceScope& HomeOf(const std::type_info& service, ServiceScopeType home) const;
  template <class T>
  static T* FindService(ServiceScopeType home) {
    const ScopeManager* manager = Find();
    return manager && manager->IsScopeActive(home) ? manager->Slot(home)->template GetService<T>() : nullptr;
  }

  // Begins the game anew, as after a change of the player; refused while the scene changes.
  void Restart();
  // The same, once the running change of scenes is over.
  void WaitAndRestart();
  // The second half of both: closes all but the general application scope and starts again.
  void ResetAllScopes();
  // Closes everything, because the process ends.
  void OnQuit();
  // While everything closes, cleaning up after oneself is wasted.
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
