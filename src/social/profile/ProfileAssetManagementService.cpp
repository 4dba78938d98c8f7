#include "social/profile/ProfileAssetManagementService.h"

#include "engine/files/Resources.h"
#include "foundation/logging/LogManager.h"

namespace game {
static std::shared_ptr<ProfileAssetsSettings> LoadSettings() {
  if (auto settings = Resources::Instance().Load<ProfileAssetsSettings>("ScriptableObjects/ProfileAssetsSettings"))
    return settings;
  LogManager::LogError(LogTag::Profile, "ProfileAssetsSettings is missing. Nobody has a picture.");
  return std::make_shared<ProfileAssetsSettings>();
}

ProfileAssetManagementService::ProfileAssetManagementService() : _settings(LoadSettings()) {}
}  // namespace game
