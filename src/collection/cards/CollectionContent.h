#pragma once
#include "assets/content/FeatureContent.h"

namespace game {
// Cards and pictures of a season are downloaded, in a group with the season's key for a name.
class CollectionContent final : public Service<CollectionContent, ServiceScopeType::ApplicationScope>,
                                public FeatureContent {
 public:
  static constexpr const char* Cards = "cards";  // a CardCatalogue
  CollectionContent() : FeatureContent(DownloadedFeature::Collection, *this) {}
};
}  // namespace game
