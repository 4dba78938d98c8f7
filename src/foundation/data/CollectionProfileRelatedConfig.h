#pragma once
#include "foundation/data/CollectionLocalizationData.h"

namespace game {
// What profiles tell of the badges that card collections give. This data is downloaded with the pictures of profiles.
struct CollectionProfileRelatedConfig : Record {
  struct ConfigData : CollectionLocalizationData {
    std::string CollectionKey;
    int FirstBadgeId = 0, SecondBadgeId = 0;
    FIELDS(CollectionLocalizationData, CollectionKey, FirstBadgeId, SecondBadgeId)
  };

  // If no collection has this badge, logs a warning and returns the first entry; null if there are none.
  const ConfigData* GetConfigFromBadgeId(int badgeId) const;
  // Empty if that collection has no such text.
  std::string GetLocalizedText(const std::string& collectionKey, CollectionLocalizationKey key) const;
  static std::shared_ptr<CollectionProfileRelatedConfig> Read(const std::string& path);

  std::vector<ConfigData> Configs;
  FIELDS(Record, Configs)
};
}  // namespace game
