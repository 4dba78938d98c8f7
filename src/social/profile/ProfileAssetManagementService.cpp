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
void ProfileAssetManagementService::Initialize() {
  ControllerInjectorBase::Initialize();
  Download();
}

// A download that waits for the network or the catalogue goes on by itself. Each home screen tries a failed one again.
void ProfileAssetManagementService::Download() {
  if (_assetBundleHelper.AreAssetsReady() || _assetBundleHelper.AreAssetsDownloading()) return;
  const auto onAnswer = [this](bool isThere) {
    if (isThere) OnDLCAssetsReady();
  };
  const auto& scenes = ScopeManager::SceneScopeTypes;
  _assetBundleHelper.DownloadAssetBundle({this, onAnswer}, {.Boundaries = {std::begin(scenes), std::end(scenes)}});
}
}  // namespace game
