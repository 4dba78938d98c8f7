#pragma once
#include <string_view>

#include "engine/scene/Fields.h"

namespace game {
// How long services live. The order is that of the numbers which messages and logs carry.
enum class ServiceScopeType {
  None,
  GeneralApplicationScope,  // until the game ends; survives restarts
  ApplicationScope,         // until the next restart
  MainSceneScope,           // while the home screen stands
  GameplayScope,            // while the scene of match levels stands
  LevelSessionScope,        // one played level
  GeneralDataScope,         // while the data of all users is open
  UserDataScope,            // while the data of one user is open
  RescueGameplayScope,
  RescueLevelSessionScope
};
constexpr int ServiceScopeTypeCount = 10;
}  // namespace game

template <>
struct engine::EnumNames<game::ServiceScopeType> {
  static constexpr std::string_view Names[] = {"None",
                                               "GeneralApplicationScope",
                                               "ApplicationScope",
                                               "MainSceneScope",
                                               "GameplayScope",
                                               "LevelSessionScope",
                                               "GeneralDataScope",
                                               "UserDataScope",
                                               "RescueGameplayScope",
                                               "RescueLevelSessionScope"};
};
