#pragma once
#include "database/DatabaseService.h"
#include "engine/core/TypeName.h"
#include "foundation/scopes/ScopeManager.h"

namespace game {
// Makes a DAO a service that lives as long as its database is open; the first Instance() opens its table:
//   class InboxDao final : public InUserData<InboxDao, AutoIncrementDao<InboxEntity>> { ... };
template <class T, class Dao, ServiceScopeType Home>
class InDataScope : public Dao {
 public:
  using Dao::Dao;
  static T& Instance(std::source_location place = std::source_location::current()) {
    ServiceScope& scope = ScopeManager::Instance().HomeOf(typeid(T), Home, place);
    if (T* found = scope.template GetService<T>()) return *found;
    auto* database = scope.template GetService<DatabaseService>();
    Assert(database, "no database is open for " + TypeName(typeid(T)), place);
    auto dao = std::make_unique<T>();
    dao->Open(*database);
    return scope.RegisterService(std::move(dao));
  }
  static T* Find() { return ScopeManager::FindService<T>(Home); }
};

// The data of the player who is signed in.
template <class T, class Dao>
using InUserData = InDataScope<T, Dao, ServiceScopeType::UserDataScope>;
// The data of the device, which all its players share.
template <class T, class Dao>
using InGeneralData = InDataScope<T, Dao, ServiceScopeType::GeneralDataScope>;
}  // namespace game
