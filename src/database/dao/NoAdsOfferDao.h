#pragma once
#include "database/DataScopes.h"
#include "database/KeyValueDao.h"

namespace game {
// The server's offer to play without ads.
class NoAdsOfferDao final : public InUserData<NoAdsOfferDao, KeyValueDao> {
 public:
  NoAdsOfferDao() : InDataScope("no_ads_offer") {}

  // JSON, or empty if there is no offer. It is kept in memory, because views ask for it often.
  const std::string& Data() {
    if (!_data) _data = GetValue<std::string>("data");
    return *_data;
  }
  void SetData(const std::string& json) {
    if (json == Data()) return;
    SetValue("data", json);
    _data = json;
  }
  const Property<int> Version{this, "version", -1};

 private:
  std::optional<std::string> _data;
};
}  // namespace game
