#pragma once
#include "database/dao/UserPropertiesDao.h"

namespace game {
// A value of the player that one feature alone knows, declared in that feature's source:
//   constexpr UserProperty<bool> IsUntold{"key_challenge_untold"};
// IsUntold() reads it and IsUntold.Set(true) stores it. Players' files hold the keys, so a key never changes.
template <class T>
struct UserProperty {
  const char* Key;
  // The value while the key is missing.
  std::conditional_t<std::same_as<T, std::string>, std::string_view, T> Otherwise = {};

  T operator()() const { return UserPropertiesDao::Instance().GetValue<T>(Key, T(Otherwise)); }
  void Set(const T& value) const { UserPropertiesDao::Instance().SetValue<T>(Key, value); }
};
}  // namespace game
