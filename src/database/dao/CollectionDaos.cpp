/*
 * Stores the seasons of the card collection and the number of each card that the player owns. Card
 * changes all go through AddCardAmount, which keeps a row only while its amount is at least 1.
 */
#include "database/dao/CollectionDaos.h"

namespace game {
const TableOf<CollectionFeatureEntity> CollectionFeatureEntity::Table{
    "collection",
    {{"id", &CollectionFeatureEntity::Id, GivenKey},
     {"start_time", &CollectionFeatureEntity::StartTime},
     {"finish_time", &CollectionFeatureEntity::FinishTime},
     {"version", &CollectionFeatureEntity::Version},
     {"data", &CollectionFeatureEntity::Data},
     {"dlc_key", &CollectionFeatureEntity::DlcKey, "TEXT DEFAULT NULL"}}};
const TableOf<CollectionCardEntity> CollectionCardEntity::Table{
    "collection_card", {{"id", &CollectionCardEntity::Id, GivenKey}, {"amount", &CollectionCardEntity::Amount}}};

bool CollectionFeatureEntity::Equals(const CollectionFeatureEntity& other) const {
  return Id == other.Id && StartTime == other.StartTime && FinishTime == other.FinishTime && Version == other.Version &&
         DlcKey == other.DlcKey && Data == other.Data;
}
// One Write encloses the whole list of seasons.
void CollectionFeatureDao::InsertOrUpdateEntities(const Rows& seasons) {
  Write([&] {
    for (const Row& season : seasons) InsertOrUpdateEntity(season);
  });
}

int CollectionCardDao::GetCardAmount(int cardId) {
  const Row card = FindByPrimaryKey(cardId);
  return card ? card->Amount : 0;
}
// With 2 cards stored, an amount of -3 gives -1 and the row is deleted, so no negative count is
// stored. An amount of 0 writes nothing for a card that the player has.
void CollectionCardDao::AddCardAmount(int cardId, int amount) {
  const int total = GetCardAmount(cardId) + amount;
  if (total < 1)
    DeleteByPrimaryKey(cardId);
  else if (amount != 0)
    InsertOrUpdateEntity(std::make_shared<CollectionCardEntity>(cardId, total));
}
// Clearing first makes each addition start from 0, so the totals equal the given amounts.
void CollectionCardDao::ReplaceAllCards(const std::map<int, int>& cards) {
  Write([&] {
    ClearAllCards();
    for (const auto& [id, amount] : cards) AddCardAmount(id, amount);
  });
}
}  // namespace game
