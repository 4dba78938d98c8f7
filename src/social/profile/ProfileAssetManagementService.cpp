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

// It goes on by itself when the network or the catalogue comes, and is tried anew with each home screen.
void ProfileAssetManagementService::Download() {
  if (_assetBundleHelper.AreAssetsReady() || _assetBundleHelper.AreAssetsDownloading()) return;
  const auto onAnswer = [this](bool isThere) {
    if (isThere) OnDLCAssetsReady();
  };
  const auto& scenes = ScopeManager::SceneScopeTypes;
  _assetBundleHelper.DownloadAssetBundle({this, onAnswer}, {.Boundaries = {std::begin(scenes), std::end(scenes)}});
}
}  // namespace game
