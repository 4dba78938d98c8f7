#pragma once
#include <string_view>

#include "engine/scene/Fields.h"

namespace game {
// How long services live. The order is that of the numbers which messages and logs carry.
// clang-format off
#define SERVICE_SCOPE_TYPES(Scope) \
  Scope(None) \
  Scope(GeneralApplicationScope) /* until the game ends; survives restarts */ \
  Scope(ApplicationScope)        /* until the next restart */ \
  Scope(MainSceneScope)          /* while the home screen stands */ \
  Scope(GameplayScope)           /* while the scene of match levels stands */ \
  Scope(LevelSessionScope)       /* one played level */ \
  Scope(GeneralDataScope)        /* while the data of all users is open */ \
  Scope(UserDataScope)           /* while the data of one user is open */ \
  Scope(RescueGameplayScope) \
  Scope(RescueLevelSessionScope)
// clang-format on
#define AS_ENUMERATOR(name) name,
enum class ServiceScopeType { SERVICE_SCOPE_TYPES(AS_ENUMERATOR) };
#undef AS_ENUMERATOR
constexpr int ServiceScopeTypeCount = 10;
}  // namespace game

template <>
struct engine::EnumNames<game::ServiceScopeType> {
#define AS_TEXT(name) #name,
  static constexpr std::string_view Names[] = {SERVICE_SCOPE_TYPES(AS_TEXT)};
#undef AS_TEXT
};
#undef SERVICE_SCOPE_TYPES
