#pragma once
#include "database/MetaDao.h"

namespace game {
struct CoinFrenzyMetaEntity {
  int Id = 0;  // of the offer
  int Progress = 0;
  int64_t ClaimState = 0;
  int SyncId = 0;
  bool IsOfferFinished = false;
  bool IsPurchased = false;
  bool IsWaitingForTutorial = false;
  int TryCount = 0;  // levels that were begun while the offer ran
  bool HasSeenInfoDialog = false;
  bool HasSeenResultDialog = false;
  int LastSeenProgress = 0;
  bool IsUntold = false;  // the server has not confirmed this row yet
  static const TableOf<CoinFrenzyMetaEntity> Table;
};

class CoinFrenzyMetaDao final : public InUserData<CoinFrenzyMetaDao, MetaDao<CoinFrenzyMetaEntity>> {};
}  // namespace game
