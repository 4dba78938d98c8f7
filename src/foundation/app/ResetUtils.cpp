#include "foundation/app/ResetUtils.h"

#include "engine/Engine.h"
#include "engine/device/AnalyticsLibrary.h"
#include "engine/files/Preferences.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/ScopeManager.h"

namespace game {
// First closes everything that would write files again while the game ends: databases, services that save at a pause,
// the log.
void ResetUtils::WipeProgress() {
  AnalyticsLibrary::Instance().ClearData();
  ScopeManager::Instance().OnQuit();
  LogManager::Dispose();
  DeleteLocalData();
  Engine::Instance().Quit();
}

void ResetUtils::DeleteLocalData() {
  Preferences::Instance().DeleteAll();
  std::error_code error;
  const std::filesystem::directory_iterator all(Engine::Instance().Options().Data, error);
  // If one file cannot be deleted, the others still are.
  for (const auto& item : all) {
    std::filesystem::remove_all(item, error);
    if (error) Log::Warning("{} could not be deleted: {}", item.path().filename().string(), error.message());
  }
}
}  // namespace game
