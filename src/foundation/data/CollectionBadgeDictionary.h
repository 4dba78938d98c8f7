#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
struct CollectionBadgeDictionaryEntry : Record {
  std::string DlcKey;  // of the card collection
  int FirstBadgeId = 0, SecondBadgeId = 0;
  FIELDS(Record, DlcKey, FirstBadgeId, SecondBadgeId)
};

// The two badges that each card collection gives, the newest collection first.
struct CollectionBadgeDictionary : Record {
  // If the collection is not listed, logs a warning and returns the badge of the first one; 0 if the list is empty.
  int TryGetBadgeId(const std::string& dlcKey, bool isFirstBadge) const;
  // Null, with a warning, if the collection is not listed.
  const CollectionBadgeDictionaryEntry* TryGetCollectionBadgeEntry(const std::string& dlcKey) const;
  std::vector<std::string> GetAllCollectionKeysDescending() const;
  static std::shared_ptr<CollectionBadgeDictionary> Read(const std::string& path);

  std::vector<CollectionBadgeDictionaryEntry> CollectionBadgeEntries;
  FIELDS(Record, CollectionBadgeEntries)
};
}  // namespace game
