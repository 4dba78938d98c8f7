#pragma once
#include "engine/core/Callback.h"
#include "foundation/containers/Listed.h"
#include "shop/catalogue/ShopPackages.h"

namespace engine {
struct Template;
}

namespace game {
// Where packages are shown, and why.
struct ShopPlace {
  ShopType Type{};
  ShopTrigger Trigger{};
  std::string From = {};  // for statistics
  int Price = 0;          // of what the dialog around a row of offers sells, in coins

  // A row of offers inside a dialog that sells something itself, and not the shop's own list.
  bool IsBannerRow() const { return Type >= ShopType::ShopEgoBanner && Type <= ShopType::ShopInboxBanner; }
};
// A package that is shown at a ShopPlace.
struct ShopEntry {
  ShopPackage Package;
  std::string Protoform;  // of its row or banner, a ShopEntryBase
  int Priority = 0;       // higher ones come first
  // Replaces `Protoform` for a view that was downloaded.
  std::shared_ptr<Template> Downloaded = {};
  Callback<> OnShown = {};  // called by whoever shows it, since a short list leaves some out
};

// Something that is sold only for a while, or not to everybody: the season pass, offers. Each lists itself, so that the
// shop, the rows of offers and late purchases can find it without knowing its feature:
//   const Listed<ShopSale> Pass{{ShopSale::Place::RivetPass, FindPass, AddPass}};
struct ShopSale {
  enum class Place { FlashOffer, RivetPass, SingleOffers, CoinFrenzy, NoAds } At;
  // The package of this product; null if it belongs to another sale or is not sold now.
  ShopPackage (*Find)(const std::string& productId);
  // Adds what is to be shown there.
  void (*Add)(const ShopPlace& place, std::vector<ShopEntry>& entries);
};
}  // namespace game
