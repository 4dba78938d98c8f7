#pragma once
#include <memory>
#include <string>
#include <vector>

#include "assets/content/ReportedDownloads.h"
#include "engine/core/Event.h"

namespace game {
// What a feature shows is downloaded as one group, which it needs in all scenes for as long as it is played. A service
// of the feature derives from it:
//   class ItemHuntContent final : public Service<...>, public FeatureContent {
//     ItemHuntContent() : FeatureContent(DownloadedFeature::ItemHunt, *this) {}
class FeatureContent {
 public:
  // It is on the device, so every scene can load it.
  bool IsReady() const { return _isReady; }
  bool IsReady(const std::string& group) const { return _isReady && _group == group; }
  Event<> OnReady;
  // The feature needs it now, in place of another one. Ask on each home screen: all earlier tries may have failed.
  void Request(const std::string& group);
  // One may be needed soon, so the home screen brings it while nothing else is to be done.
  void RequestEarly(const std::string& group);
  // Nobody needs it any more. It stays on the device.
  void Release();

  // Only while it is ready.
  template <class T>
  std::unique_ptr<LoadAssetTaskManager<T>> Load(const std::string& key) const {
    return _downloads.Group(_group).GetLoadAssetTaskManager<T>(key);
  }

 protected:
  FeatureContent(DownloadedFeature feature, Life& owner)
      : _owner(owner), _downloads(feature, DLCCatalogType::Feature, owner) {}

 private:
  void Download(const std::string& group, std::vector<ServiceScopeType> scenes);

  Life& _owner;
  ReportedDownloads _downloads;
  std::string _group;  // empty while nothing is needed
  bool _isReady = false;
};
}  // namespace game
