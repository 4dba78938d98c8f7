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
  // Logs a warning and answers for the first collection where that one is not listed; 0 where none is.
  int TryGetBadgeId(const std::string& dlcKey, bool isFirstBadge) const;
  // Null, with a warning, where it is not listed.
  const CollectionBadgeDictionaryEntry* TryGetCollectionBadgeEntry(const std::string& dlcKey) const;
  std::vector<std::string> GetAllCollectionKeysDescending() const;
  static std::shared_ptr<CollectionBadgeDictionary> Read(const std::string& path);

  std::vector<CollectionBadgeDictionaryEntry> CollectionBadgeEntries;
  FIELDS(Record, CollectionBadgeEntries)
};
}  // namespace game
