#include "engine/device/KeptId.h"

#include "engine/core/Guid.h"
#include "engine/files/Preferences.h"

namespace engine {
std::string KeptId(const std::string& key) {
  auto& preferences = Preferences::Instance();
  if (!preferences.Has(key)) {
    preferences.SetText(key, NewGuid());
    preferences.Save();
  }
  return preferences.Text(key);
}
}  // namespace engine
