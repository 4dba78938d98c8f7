/*
 * Opens and closes the scopes in which services live, with one slot for each type. CreateScope
 * fills a slot and then tells the listeners; DestroyScope tells them while the slot is still
 * filled, then empties it and tears the scope down. A restart first has the active scene
 * destroyed, then closes the other scopes except GeneralApplicationScope, because the Scenes
 * service that carries out the last step is found there. OnQuit closes that one too.
 */
#include "foundation/scopes/ScopeManager.h"

#include "engine/core/TypeName.h"
#include "engine/scene/Scene.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"

namespace game {
using enum ServiceScopeType;

ScopeManager::~ScopeManager() {
  // After OnQuit has closed everything no scope is left, so it does not run a second time.
  if (!GetActiveScopeTypes().empty()) OnQuit();
}

void ScopeManager::CreateScope(ServiceScopeType type) {
  if (type == None) return;
  if (IsScopeActive(type)) {
    LogManager::LogWarning(LogTag::Scope, "{} was still open and is replaced.", EnumText(type));
    DestroyScope(type);
    Assert(!IsScopeActive(type), EnumText(type) + " was opened by somebody who heard that the last one closes");
  }
  LogManager::LogInfo(LogTag::Scope, "--- {} created! ---", EnumText(type));
  // Ids count up with each scope opened: if one with id 4 closes and opens again, it gets 5 or
  // more, so a kept id tells the two apart.
  _scopes.at(size_t(type)) = std::make_unique<ServiceScope>(type, _scopeIdCounter++);
  OnScopeCreated(type);
}

void ScopeManager::DestroyScope(ServiceScopeType type) {
  // The scope of a played level closes before that of its scene.
  if (type == GameplayScope && IsScopeActive(LevelSessionScope)) DestroyScope(LevelSessionScope);
  if (type == RescueGameplayScope && IsScopeActive(RescueLevelSessionScope)) DestroyScope(RescueLevelSessionScope);
  if (ServiceScope* scope = Slot(type).get()) {
    if (!scope->Slot()) return;  // called again by a handler of the events below
    // Must come before the event, because it is what makes a nested call return at the check
    // above.
    scope->EndLife();
    OnScopeDestroyed(type);
    scope->OnDestroy();
  }
  // From here on the scope counts as closed, so that no new service is registered in it.
  if (auto scope = std::exchange(_scopes.at(size_t(type)), nullptr)) {
    // Taken before the move, which empties the pointer but leaves the scope itself where it is.
    ServiceScope& closing = *scope;
    Scene::Instance().Bury(std::move(scope));  // one of its tasks may be what called us
    // The slot is already empty, so a scope that throws here still counts as closed.
    try {
      closing.DestroyScope(_areScopesClosing);
    } catch (...) {
      return LogManager::LogError(LogTag::Scope, "Exception occured on {} destroy! Exception: {}", EnumText(type),
                                  CaughtText());
    }
  }
  LogManager::LogInfo(LogTag::Scope, "--- {} destroyed! ---", EnumText(type));
}

int ScopeManager::GetScopeId(ServiceScopeType type) const {
  if (type == None) return ScopeIdNone;
  return IsScopeActive(type) ? Slot(type)->ScopeId() : ScopeIdNotExist;
}

std::vector<ServiceScopeType> ScopeManager::GetActiveScopeTypes() const {
  std::vector<ServiceScopeType> active;
  for (const auto& scope : _scopes)
    if (scope) active.push_back(scope->Type());
  return active;
}

// For a closed scope this logs an error and returns null, which the caller has to expect.
ServiceScope* ScopeManager::GetServiceScope(ServiceScopeType type) const {
  if (!IsScopeActive(type)) LogManager::LogError(LogTag::Scope, "{} is not active!", EnumText(type));
  return Slot(type).get();
}

ServiceScope& ScopeManager::HomeOf(const std::type_info& service, ServiceScopeType home,
                                   std::source_location place) const {
  if (!IsScopeActive(home))
    Assert(false, fmt::format("{} was asked for while its {} is closed", TypeName(service), EnumText(home)), place);
  return *Slot(home);
}

Task ScopeManager::CreateTask(ServiceScopeType type, Routine routine, TaskRules rules) {
  if (IsScopeActive(type)) return Slot(type)->CreateTask(std::move(routine), std::move(rules));
  LogManager::LogError(LogTag::Scope, "Cannot create task for {} because it is not active!", EnumText(type));
  // The caller gets an empty task, and the routine is dropped.
  return {};
}

void ScopeManager::Restart() {
  Scenes::Instance().DestroyActiveScene({this, [this] { ResetAllScopes(); }});
}
void ScopeManager::WaitAndRestart() {
  Scenes::Instance().WaitForSceneChangeAndDestroyActiveScene({this, [this] { ResetAllScopes(); }});
}

void ScopeManager::ResetAllScopes() {
  // Services are reset while their scope is still open, before the scopes below begin to close.
  if (IsScopeActive(ApplicationScope)) Slot(ApplicationScope)->ResetAllServices();
  _areScopesClosing = true;
  DestroyMainScopes();
  _areScopesClosing = false;
  if (auto* scenes = Scenes::Find()) scenes->Restart();
}

void ScopeManager::OnQuit() {
  _areScopesClosing = true;
  DestroyMainScopes();
  DestroyScope(GeneralApplicationScope);
}

void ScopeManager::DestroyMainScopes() {
  for (const auto scene : SceneScopeTypes)
    if (IsScopeActive(scene)) DestroyScope(scene);
  // There is no check here as there is for scenes: for a closed scope, DestroyScope just writes
  // its log line.
  for (const auto type : {UserDataScope, GeneralDataScope, ApplicationScope}) DestroyScope(type);
}
}  // namespace game
