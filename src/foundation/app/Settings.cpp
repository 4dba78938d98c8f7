/*
 * Loads a settings file into an object that keeps its parsed value, and normalises addresses.
 */
#include "foundation/app/Settings.h"

namespace game {
std::string Settings::WithSlash(std::string address) {
  if (!address.empty() && !address.ends_with('/')) address += '/';
  return address;
}
std::shared_ptr<Settings> Settings::Read(const std::string& path) {
  auto file = Value::FromFile(path);
  // The constructor is private, so std::make_shared could not call it.
  return file ? std::shared_ptr<Settings>(new Settings(std::move(*file))) : nullptr;
}
}  // namespace game
