#include "foundation/app/Settings.h"

namespace game {
std::shared_ptr<Settings> Settings::Read(const std::string& path) {
  auto file = Value::FromFile(path);
  return file ? std::shared_ptr<Settings>(new Settings(std::move(*file))) : nullptr;
}
}  // namespace game
