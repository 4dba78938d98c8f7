#pragma once
#include <set>
#include <string>
#include <vector>

#include "analytics/DownloadRecords.h"
#include "assets/content/AssetBundleHelper.h"

namespace game {
// Downloads the groups of a feature, and tells statistics how that went.
class ReportedDownloads {
 public:
  ReportedDownloads(DownloadedFeature feature, DLCCatalogType catalogue, Life& owner)
      : _feature(feature), _catalogue(catalogue), _owner(owner) {}
  AssetBundleHelper& Group(const std::string& name) const;
  // Downloads while one of these scenes is open. A failed download is repeated by itself; `onReady` is called when the
  // group is ready.
  void Download(const std::string& group, std::vector<ServiceScopeType> scenes, Callback<> onReady = {});

 private:
  const DownloadedFeature _feature;
  const DLCCatalogType _catalogue;
  Life& _owner;
  std::set<std::string> _told;  // groups that statistics know to be downloaded
};
}  // namespace game
