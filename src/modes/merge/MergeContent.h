#pragma once
#include "assets/content/FeatureContent.h"

namespace game {
// The downloaded pictures and texts of merge events, in a group for each event. The catalogue names the group as the
// event's DlcKey. One of its assets is a MergeLook.
class MergeContent final : public Service<MergeContent, ServiceScopeType::ApplicationScope>, public FeatureContent {
 public:
  static constexpr const char *Look = "look", *Tile = "tile";  // a MergeLook, a picture
  MergeContent() : FeatureContent(DownloadedFeature::Merge, *this) {}
};
}  // namespace game
