#pragma once
#include "database/dao/OfferDaos.h"
#include "engine/core/Routine.h"
#include "shop/catalogue/ShopPackages.h"
#include "shop/offers/OfferViews.h"

namespace game {

enum class OfferState { NotAvailable, WaitingForDlcDownload, Available, Purchased };

// A package that is sold once and for a while: the starter offer, which the game opens itself, or a special offer of the
// server. Its views are downloaded, and until they are there nobody sees it.
class SingleOffer final : public RoutineOwner {
 public:
  enum class Kind { Special = 1, Starter = 100 };
  // `onReady` is called when its views have come.
  SingleOffer(Kind kind, std::shared_ptr<OfferEntity> entity, Callback<> onReady);

  int64_t OfferId() const { return _entity->Id; }
  Kind Type() const { return _kind; }
  // Null where what the server has sent cannot be sold.
  const std::shared_ptr<const OfferPackage>& Package() const { return _package; }
  OfferState GetState() const;
  bool IsAvailable() const { return GetState() == OfferState::Available; }

  // Where it may be shown.
  bool CanBeShownAsDisplayIcon = false, CanBeShownInShop = false, CanBeShownInEgoBanner = false,
       CanBeShownInOutOfLivesBanner = false;
  std::string SegmentName;
  int LabelType = 0, LabelAmount = 0;  // of its badge
  const std::string& OfferKey() const { return _entity->OfferKey; }

  // How it looks, once it is available: these are the keys.
  const OfferViews& Views() const { return _views; }
  static constexpr const char *IconKey = "icon", *DialogKey = "dialog", *BannerKey = "banner", *ShopKey = "shop";

  // The player has ended so many levels without having seen its dialog, that it may open by itself.
  bool ShouldOpenByItself() const;
  void IncreaseTryCountWithoutShown();
  void OnInfoDialogShown();

 private:
  void ReadData();
  std::shared_ptr<OfferEntity> Row() const;
  void Store(const std::shared_ptr<OfferEntity>& row);

  const Kind _kind;
  const std::shared_ptr<OfferEntity> _entity;
  std::shared_ptr<const OfferPackage> _package;
  int _forceOpenTryCount = 0;
  OfferViews _views;
};
}  // namespace game
