#pragma once
#include "assets/content/FeatureContent.h"

namespace game {
// What the merge event shows is downloaded, in a group for each event. The event's key in the catalogue is its name, and
// MergeLook.h one of its assets.
class MergeContent final : public Service<MergeContent, ServiceScopeType::ApplicationScope>, public FeatureContent {
 public:
  static constexpr const char *Look = "look", *Tile = "tile";  // a MergeLook, a picture
  MergeContent() : FeatureContent(DownloadedFeature::Merge, *this) {}
};
}  // namespace game
