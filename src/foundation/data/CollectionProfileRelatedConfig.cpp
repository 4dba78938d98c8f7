/*
 * Finds the profile data of a card collection, either by one of its two badge ids or by its
 * collection key. An unknown badge id falls back to the first config, while an unknown key gives
 * an empty text.
 */
#include "foundation/data/CollectionProfileRelatedConfig.h"

#include <algorithm>

#include "engine/scene/FieldReaders.h"
#include "foundation/logging/LogManager.h"

namespace game {
std::shared_ptr<CollectionProfileRelatedConfig> CollectionProfileRelatedConfig::Read(const std::string& path) {
  return ReadRecordFile<CollectionProfileRelatedConfig>(path);
}
const CollectionProfileRelatedConfig::ConfigData* CollectionProfileRelatedConfig::GetConfigFromBadgeId(
    int badgeId) const {
  const auto found = std::ranges::find_if(
      Configs, [&](const ConfigData& c) { return c.FirstBadgeId == badgeId || c.SecondBadgeId == badgeId; });
  if (found != Configs.end()) return &*found;
  LogManager::LogWarning(LogTag::Profile,
                         "Collection profile related config with badge id {} not found, returning fallback.", badgeId);
  // The caller may get a config that does not contain the badge it asked for, and null only when
  // there are no configs.
  return Configs.empty() ? nullptr : &Configs.front();
}
std::string CollectionProfileRelatedConfig::GetLocalizedText(const std::string& collectionKey,
                                                             CollectionLocalizationKey key) const {
  // A matching config whose text is empty does not end the search, so a later one with the same
  // key may supply it.
  for (const ConfigData& config : Configs)
    if (config.CollectionKey == collectionKey)
      if (std::string text = config.GetLocalizedText(key); !text.empty()) return text;
  return {};
}
}  // namespace game
