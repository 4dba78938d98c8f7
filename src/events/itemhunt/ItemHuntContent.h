#pragma once
#include "assets/content/FeatureContent.h"

namespace game {
// What the item hunt shows on the home screen is downloaded: its tile, and its large dialogs.
class ItemHuntContent final : public Service<ItemHuntContent, ServiceScopeType::ApplicationScope>,
                              public FeatureContent {
 public:
  static constexpr const char* Group = "ItemHunt";
  ItemHuntContent() : FeatureContent(DownloadedFeature::ItemHunt, *this) {}
};
}  // namespace game
