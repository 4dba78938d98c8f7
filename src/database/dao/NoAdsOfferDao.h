#pragma once
#include "database/DataScopes.h"
#include "database/KeyValueDao.h"

namespace game {
// The server's offer to play without ads.
class NoAdsOfferDao final : public InUserData<NoAdsOfferDao, KeyValueDao> {
 public:
  NoAdsOfferDao() : InDataScope("no_ads_offer") {}

  const Property<std::string> Data{this, "data"};  // JSON; empty where there is none
  const Property<int> Version{this, "version", -1};
};
}  // namespace game
