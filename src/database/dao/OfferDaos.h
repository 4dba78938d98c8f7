#pragma once
#include "database/DataScopes.h"
#include "database/StoredJson.h"
#include "database/TimedDao.h"

namespace card::protobuf::messages {
class OfferMetaData;
}

namespace game {
// An offer of the shop with what the player has seen of it.
struct OfferEntity {
  int64_t Id = 0;
  StoredJson Data{""};
  int Priority = 0;  // the larger comes first
  int64_t StartTime = 0, FinishTime = 0;
  std::string OfferKey{}, DlcKey{};
  int Version = 0;
  int TryCountWithoutShown = 0;  // levels that have ended since the offer came or was last shown
  bool HasSeenDialog = false;

  static OfferEntity FromMetaData(const card::protobuf::messages::OfferMetaData& offer);
  static const TableOf<OfferEntity> Table;
};
class SpecialOfferDao final : public InUserData<SpecialOfferDao, DefaultCachedDao<OfferEntity>> {
 public:
  SpecialOfferDao() : InDataScope("special_offer") {}
  // The offers that run now and began after `minStartTime`, by priority.
  Rows GetActiveOffers(int64_t minStartTime);

 private:
  void Opened() override { DeleteAllButNewest(10); }
};
// The offer for new players. The game itself makes the only row, with the key 0.
class StarterOfferDao final : public InUserData<StarterOfferDao, TimedDao<OfferEntity>> {
 public:
  StarterOfferDao() : InDataScope("starter_offer") {}
};

// An offer that is won step by step.
struct CoinFrenzyOfferEntity {
  int64_t Id = 0;
  int64_t StartTime = 0, FinishTime = 0;
  std::string OfferKey{};
  std::optional<std::string> DlcKey{};
  int Version = 0;
  StoredJson Data{};

  static CoinFrenzyOfferEntity FromMetaData(const card::protobuf::messages::OfferMetaData& offer);
  bool Equals(const CoinFrenzyOfferEntity& other) const;
  static const TableOf<CoinFrenzyOfferEntity> Table;
};
class CoinFrenzyOfferDao final : public InUserData<CoinFrenzyOfferDao, DefaultCachedDao<CoinFrenzyOfferEntity>> {
 public:
  // The offers that run now, began after `minStartTime` and have one of the keys. The last to end comes first.
  Rows GetActiveOffersFilterByKeys(const std::vector<std::string>& keys, int64_t minStartTime);

 private:
  void Opened() override;
};
}  // namespace game
