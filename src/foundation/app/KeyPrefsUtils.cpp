/*
 * Maps typed values to the integers and texts of Preferences, with lists stored as JSON. The named
 * functions below build on KeyPreference for two flags: a sharing answer for each user, and a mark
 * of an interrupted level that is deleted when read.
 */
#include "foundation/app/KeyPrefsUtils.h"

#include "engine/files/Preferences.h"
#include "foundation/helpers/JsonUtils.h"

namespace game {
using Texts = std::vector<std::string>;

template <class T>
T KeyPreference<T>::operator()() const {
  const auto& preferences = Preferences::Instance();
  // A bool is stored as an integer, and only 1 reads as true. A list whose text cannot be parsed
  // gives _otherwise.
  if constexpr (std::is_same_v<T, bool>)
    return preferences.Int(_key, _otherwise) == 1;
  else if constexpr (std::is_same_v<T, int>)
    return int(preferences.Int(_key, _otherwise));
  else if constexpr (std::is_same_v<T, Texts>)
    return JsonUtils::ParseJson(preferences.Text(_key)).value_or(_otherwise);
  else
    return preferences.Text(_key, _otherwise);
}
template <class T>
void KeyPreference<T>::Set(const T& value) const {
  auto& preferences = Preferences::Instance();
  if constexpr (std::is_integral_v<T>)
    preferences.SetInt(_key, value);
  else if constexpr (std::is_same_v<T, Texts>)
    preferences.SetText(_key, JsonUtils::ConvertToJson(value));
  else
    preferences.SetText(_key, value);
  // With Write::Soon the value is not on disk until something else saves.
  if (_write == Write::AtOnce) preferences.Save();
}
template <class T>
bool KeyPreference<T>::IsSet() const {
  return Preferences::Instance().Has(_key);
}
template <class T>
void KeyPreference<T>::Delete() const {
  // Does not save, even with Write::AtOnce.
  Preferences::Instance().Delete(_key);
}
// The bodies above are in this source only, so a further T needs its own line here to link.
template class KeyPreference<bool>;
template class KeyPreference<int>;
template class KeyPreference<std::string>;
template class KeyPreference<Texts>;

// Stored the other way round, so that an absent answer means yes.
static KeyPreference<bool> SharingDisabled(int64_t userId) {
  return {"ThirdPartySharingDisabled_" + std::to_string(userId), false, KeyPreference<bool>::Write::AtOnce};
}
bool KeyPrefsUtils::IsThirdPartySharingEnabled(int64_t userId) {
  return !SharingDisabled(userId)();
}
void KeyPrefsUtils::SetThirdPartySharingState(int64_t userId, bool enabled) {
  SharingDisabled(userId).Set(!enabled);
}

static const KeyPreference<std::string> UnintentionalQuit("UnintentionalQuit", "",
                                                          KeyPreference<std::string>::Write::AtOnce);
void KeyPrefsUtils::SetUnintentionalQuitFlag(int64_t timeInMilliseconds) {
  // The time is only stored; TryConsumeUnintentionalQuitFlag asks whether the key is there.
  UnintentionalQuit.Set(std::to_string(timeInMilliseconds));
}
bool KeyPrefsUtils::TryConsumeUnintentionalQuitFlag() {
  if (!UnintentionalQuit.IsSet()) return false;
  UnintentionalQuit.Delete();
  // Delete leaves saving to its caller. If the process ended before a save, the next start would
  // find the same flag again.
  Preferences::Instance().Save();
  return true;
}
}  // namespace game
