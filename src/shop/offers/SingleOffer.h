#pragma once
#include "database/dao/OfferDaos.h"
#include "engine/core/Routine.h"
#include "shop/catalogue/ShopPackages.h"
#include "shop/offers/OfferViews.h"

namespace game {

enum class OfferState { NotAvailable, WaitingForDlcDownload, Available, Purchased };

// A package that is sold once and for a while: the starter offer, which the game opens itself, or a special offer of
// the server. Its views are downloaded, and it is not shown before they are ready.
class SingleOffer final : public RoutineOwner {
 public:
  enum class Kind { Special = 1, Starter = 100 };
  // `onReady` is called when its views are ready.
  SingleOffer(Kind kind, std::shared_ptr<OfferEntity> entity, Callback<> onReady);

  int64_t OfferId() const { return _entity->Id; }
  Kind Type() const { return _kind; }
  // Null if the server's data describes nothing that can be sold.
  const std::shared_ptr<const OfferPackage>& Package() const { return _package; }
  OfferState GetState() const;
  bool IsAvailable() const { return GetState() == OfferState::Available; }

  // Where it may be shown.
  bool CanBeShownAsDisplayIcon = false, CanBeShownInShop = false, CanBeShownInEgoBanner = false,
       CanBeShownInOutOfLivesBanner = false;
  std::string SegmentName;
  int LabelType = 0, LabelAmount = 0;  // of its badge
  const std::string& OfferKey() const { return _entity->OfferKey; }

  // Its templates by the keys below, once it is available.
  const OfferViews& Views() const { return _views; }
  static constexpr const char *IconKey = "icon", *DialogKey = "dialog", *BannerKey = "banner", *ShopKey = "shop";

  // Whether the player has ended enough levels without seeing its dialog, so that it may open by itself.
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
