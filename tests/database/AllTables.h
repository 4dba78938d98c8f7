#pragma once
#include "database/dao/AbTestDaos.h"
#include "database/dao/AppsFlyerEventDao.h"
#include "database/dao/CoinFrenzyMetaDao.h"
#include "database/dao/CollectionDaos.h"
#include "database/dao/CollectionMetaDao.h"
#include "database/dao/DailyBonusMetaDao.h"
#include "database/dao/DynamicLevelDao.h"
#include "database/dao/FeatureDataDaos.h"
#include "database/dao/FlashOfferPropertiesDao.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/InboxDao.h"
#include "database/dao/InventoryDao.h"
#include "database/dao/LevelModificationDao.h"
#include "database/dao/NoAdsOfferDao.h"
#include "database/dao/OfferDaos.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "database/dao/ProfileDao.h"
#include "database/dao/PurchaseHistoryDaos.h"
#include "database/dao/SegmentationDao.h"
#include "database/dao/SuperBallMetaDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "database/dao/events/DuckRaceMetaDao.h"
#include "database/dao/events/EventDaos.h"
#include "database/dao/events/HelmetRushMetaDao.h"
#include "database/dao/events/ItemHuntMetaDao.h"
#include "database/dao/events/JetpackRideMetaDao.h"
#include "database/dao/events/MarathonMetaDao.h"
#include "database/dao/events/MergeEventMetaDao.h"
#include "database/dao/events/MissionCenterMetaDao.h"
#include "database/dao/events/MissionDaos.h"
#include "database/dao/events/OpponentDaos.h"
#include "database/dao/events/RiriDudaMetaDao.h"
#include "database/dao/events/RivetPassEventDao.h"
#include "database/dao/events/RivetPassMetaDao.h"
#include "database/dao/events/SpaceTripMetaDao.h"
#include "database/dao/events/TeamBattleMetaDao.h"
#include "database/dao/events/TeamChestMetaDao.h"
#include "database/dao/events/TreasureCaveMetaDao.h"

// Calls `use` with the DAO of every table in src/database: ForEachTable([&]<class Dao>() { ... }).
template <class... Dao>
struct TableList {
  template <class F>
  void ForEach(F use) const {
    (use.template operator()<Dao>(), ...);
  }
};
template <class F>
void ForEachTable(F use) {
  using namespace game;
  // clang-format off: one name for each line, so that two people can add theirs at the same time
  TableList<
      AbTestDao,
      AppsFlyerEventDao,
      CoinFrenzyMetaDao,
      CoinFrenzyOfferDao,
      CollectionCardDao,
      CollectionFeatureDao,
      CollectionMetaDao,
      DailyBonusFeatureDao,
      DailyBonusMetaDao,
      DuckRaceEventDao,
      DuckRaceMetaDao,
      DuckRaceOpponentDao,
      DynamicLevelDao,
      FlashOfferDao,
      FlashOfferPropertiesDao,
      GeneralDao,
      HelmetRushEventDao,
      HelmetRushMetaDao,
      InboxDao,
      InventoryDao,
      ItemHuntEventDao,
      ItemHuntMetaDao,
      JetpackRideEventDao,
      JetpackRideMetaDao,
      LevelModificationDao,
      MarathonEventDao,
      MarathonMetaDao,
      MergeEventDao,
      MergeEventMetaDao,
      MissionCenterEventDao,
      MissionCenterMetaDao,
      MissionCenterMissionMetaDao,
      MissionCenterPreEventDao,
      NoAdsOfferDao,
      PersistedAbTestDao,
      PriorityCommandMetaDao,
      ProfileDao,
      PurchaseHistoryDao,
      RescueLevelFeatureDao,
      RiriDudaEventDao,
      RiriDudaMetaDao,
      RiriDudaOpponentDao,
      RivetPassEventDao,
      RivetPassMetaDao,
      SavedAbTestDao,
      SegmentationDao,
      SpaceTripEventDao,
      SpaceTripMetaDao,
      SpecialOfferDao,
      StarterOfferDao,
      SuperBallMetaDao,
      TeamBattleEventDao,
      TeamBattleMetaDao,
      TeamChestEventDao,
      TeamChestMetaDao,
      TreasureCaveEventDao,
      TreasureCaveMetaDao,
      UncompletedPurchaseHistoryDao,
      UserPropertiesDao,
      WebStoreDataDao>()
      .ForEach(use);
  // clang-format on
}
