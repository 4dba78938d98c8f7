#pragma once
#include <memory>

#include "assets/content/AssetBundleHelper.h"
#include "engine/core/Event.h"
#include "player/ControllerInjectorBase.h"
#include "social/profile/ProfileAssetsSettings.h"

namespace game {
// Where the pictures of profiles come from: frames and the first avatars are part of the game, all other avatars and
// the badges are downloaded.
class ProfileAssetManagementService final
    : public ControllerInjectorBase<ProfileAssetManagementService, ServiceScopeType::ApplicationScope> {
 public:
  ProfileAssetManagementService();
  void Initialize() override;
  void OnMainSceneInitialize() override { Download(); }
  const ProfileAssetsSettings& Settings() const { return *_settings; }

  // The download is complete: views of players can now load the pictures that they missed.
  Event<> OnDLCAssetsReady;
  // Calls back with the asset once it is loaded, and never if there is no such asset or the download is not complete.
  template <class T>
  void Load(const std::string& key, Callback<const std::shared_ptr<T>&> onLoaded) {
    ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, LoadTask<T>(key, std::move(onLoaded)));
  }

 private:
  template <class T>
  Routine LoadTask(std::string key, Callback<const std::shared_ptr<T>&> onLoaded) {
    StepwiseResult<std::shared_ptr<T>> result;
    co_await _assetBundleHelper.LoadAssetTask<T>(key, result);
    if (result.Result()) onLoaded(result.Result());
  }
  void Download();

  AssetBundleHelper _assetBundleHelper{"ProfileAssetBundleInfo", DLCCatalogType::Feature};
  const std::shared_ptr<ProfileAssetsSettings> _settings;
};
}  // namespace game
