#pragma once
#include <memory>
#include <string>
#include <vector>

#include "assets/content/ReportedDownloads.h"
#include "engine/core/Event.h"

namespace game {
// The content of a feature that is downloaded as one group, and needed in all scenes for as long as the feature is
// played. A service of the feature derives from this class:
//   class ItemHuntContent final : public Service<...>, public FeatureContent {
//     ItemHuntContent() : FeatureContent(DownloadedFeature::ItemHunt, *this) {}
class FeatureContent {
 public:
  // The group is on the device, so every scene can load its assets.
  bool IsReady() const { return _isReady; }
  bool IsReady(const std::string& group) const { return _isReady && _group == group; }
  Event<> OnReady;
  // The feature needs this group now, in place of the last one. Call this on each home screen, because all earlier
  // downloads may have failed.
  void Request(const std::string& group);
  // Downloads a group that may be needed soon, but only while the home screen is open. Does nothing for an empty name.
  void RequestEarly(const std::string& group);
  // The feature does not need its group any more. The files stay on the device.
  void Release();

  // Call this only while the group is ready.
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
