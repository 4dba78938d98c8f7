#pragma once
#include "database/DataScopes.h"
#include "database/StoredJson.h"
#include "database/TimedDao.h"

namespace game {
// A season of the card collection as the server defines it.
struct CollectionFeatureEntity {
  int Id = 0;
  int64_t StartTime = 0, FinishTime = 0;
  int Version = 0;
  StoredJson Data{};
  std::string DlcKey{};  // of its pictures
  bool Equals(const CollectionFeatureEntity& other) const;
  static const TableOf<CollectionFeatureEntity> Table;
};
class CollectionFeatureDao final : public InUserData<CollectionFeatureDao, TimedDao<CollectionFeatureEntity>> {
 public:
  void InsertOrUpdateEntities(const Rows& seasons);
};

struct CollectionCardEntity {
  int Id = 0;  // of the card
  int Amount = 0;
  static const TableOf<CollectionCardEntity> Table;
};
// The cards that the player has.
class CollectionCardDao final : public InUserData<CollectionCardDao, DefaultCachedDao<CollectionCardEntity>> {
 public:
  int GetCardAmount(int cardId);
  // Negative amounts take cards away, as far as there are any.
  void AddCardAmount(int cardId, int amount);
  // `cards` holds the amount of each card by its id.
  void ReplaceAllCards(const std::map<int, int>& cards);
  void ClearAllCards() { DropAndCreateTable(); }
};
}  // namespace game
