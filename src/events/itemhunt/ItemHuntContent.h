#pragma once
#include "assets/content/AssetBundleHelper.h"
#include "engine/core/Event.h"

namespace game {
// What the item hunt shows on the home screen is downloaded: its tile, and its large dialogs.
class ItemHuntContent final : public Service<ItemHuntContent, ServiceScopeType::ApplicationScope> {
 public:
  // It is on the device, so every scene can load it.
  bool IsReady() const { return _isReady; }
  Event<> OnReady;
  // An event needs it now.
  void Request();
  // One may come soon, so the home screen brings it while nothing else is to be done.
  void RequestEarly();
  // Nobody needs it any more. It stays on the device.
  void Release();

  template <class T>
  std::unique_ptr<LoadAssetTaskManager<T>> Load(const std::string& key) const {
    return Group().GetLoadAssetTaskManager<T>(key);
  }

 private:
  static AssetBundleHelper& Group();
  void Download(std::vector<ServiceScopeType> scenes);

  bool _isWanted = false, _isReady = false, _wasDownloadTold = false;
};
}  // namespace game
