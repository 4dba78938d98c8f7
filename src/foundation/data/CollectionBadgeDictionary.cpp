/*
 * Looks up the badges of a card collection in a list read from a file. Both lookups search from
 * the front by DlcKey, but they treat an unknown key differently: one falls back to the first
 * entry, the other returns null.
 */
#include "foundation/data/CollectionBadgeDictionary.h"

#include <algorithm>

#include "engine/scene/FieldReaders.h"
#include "foundation/logging/LogManager.h"

namespace game {
using Entry = CollectionBadgeDictionaryEntry;

std::shared_ptr<CollectionBadgeDictionary> CollectionBadgeDictionary::Read(const std::string& path) {
  return ReadRecordFile<CollectionBadgeDictionary>(path);
}

int CollectionBadgeDictionary::TryGetBadgeId(const std::string& dlcKey, bool isFirstBadge) const {
  auto entry = std::ranges::find(CollectionBadgeEntries, dlcKey, &Entry::DlcKey);
  if (entry == CollectionBadgeEntries.end()) {
    LogManager::LogWarning(LogTag::Profile, "Collection badge entry with DlcKey {} not found, returning fallback.",
                           dlcKey);
    // This must come before the fallback, because an empty list has no first entry to read.
    if (CollectionBadgeEntries.empty()) return 0;
    entry = CollectionBadgeEntries.begin();
  }
  return isFirstBadge ? entry->FirstBadgeId : entry->SecondBadgeId;
}

const Entry* CollectionBadgeDictionary::TryGetCollectionBadgeEntry(const std::string& dlcKey) const {
  const auto entry = std::ranges::find(CollectionBadgeEntries, dlcKey, &Entry::DlcKey);
  // The pointer leads into the list itself, so it is valid only while the dictionary lives and its
  // entries are not changed.
  if (entry != CollectionBadgeEntries.end()) return &*entry;
  LogManager::LogWarning(LogTag::Profile, "Collection badge entry with dlcKey: {} not found.", dlcKey);
  return nullptr;
}

std::vector<std::string> CollectionBadgeDictionary::GetAllCollectionKeysDescending() const {
  std::vector<std::string> keys;
  // Nothing is sorted here: the order is that of the stored entries, so the descending order
  // depends on the file.
  for (const Entry& entry : CollectionBadgeEntries) keys.push_back(entry.DlcKey);
  return keys;
}
}  // namespace game
