/*
 * Declares four stores of feature data in the user's scope. They share all their behaviour through
 * FeatureDataDao and differ only in what their constructors pass on: a table name, a second text,
 * the path of a dataset and, for the web store, one more number.
 */
#pragma once
#include "database/DataScopes.h"
#include "database/FeatureDataDao.h"

namespace game {
class FlashOfferDao final : public InUserData<FlashOfferDao, FeatureDataDao> {
 public:
  FlashOfferDao() : InDataScope("flash_offer", "", "Datasets/FlashOffer") {}
};
class RescueLevelFeatureDao final : public InUserData<RescueLevelFeatureDao, FeatureDataDao> {
 public:
  RescueLevelFeatureDao() : InDataScope("rescue_level_feature", "rescue_level_", "Datasets/RescueLevelDefaultData") {}
};
class DailyBonusFeatureDao final : public InUserData<DailyBonusFeatureDao, FeatureDataDao> {
 public:
  DailyBonusFeatureDao() : InDataScope("daily_bonus", "daily_bonus_", "Datasets/DailyBonusDefaultData") {}
};
class WebStoreDataDao final : public InUserData<WebStoreDataDao, FeatureDataDao> {
 public:
  WebStoreDataDao() : InDataScope("web_store_data", "", "Datasets/WebStoreDefaultData", 0) {}
};
}  // namespace game
