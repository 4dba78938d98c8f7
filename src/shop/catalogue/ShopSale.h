#pragma once
#include "engine/core/Callback.h"
#include "foundation/containers/Listed.h"
#include "shop/catalogue/ShopPackages.h"

namespace engine {
struct Template;
}

namespace game {
// Where packages are shown, and to whom.
struct ShopPlace {
  ShopType Type{};
  ShopTrigger Trigger{};
  std::string From = {};  // for statistics
  int Price = 0;          // of what the dialog around a row of offers sells, in coins

  // A row of offers inside a dialog that sells something itself, and not the shop's own list.
  bool IsBannerRow() const { return Type >= ShopType::ShopEgoBanner && Type <= ShopType::ShopInboxBanner; }
};
// One package that is shown there.
struct ShopEntry {
  ShopPackage Package;
  std::string Protoform;  // of its row or banner, a ShopEntryBase
  int Priority = 0;       // higher ones come first
  // In place of the path, for a view that was downloaded.
  std::shared_ptr<Template> Downloaded = {};
  Callback<> OnShown = {};  // called by whoever shows it, since a short list leaves some out
};

// What is sold for a while only, or not to everybody: the season pass, offers. Each lists itself, so that the shop, the
// rows of offers and purchases that come late know it without knowing its feature:
//   const Listed<ShopSale> Pass{{ShopSale::Place::RivetPass, FindPass, AddPass}};
struct ShopSale {
  enum class Place { FlashOffer, RivetPass, SingleOffers, CoinFrenzy, NoAds } At;
  // The package that this product stands for; null where it belongs to another sale, or nobody sells it now.
  ShopPackage (*Find)(const std::string& productId);
  // Adds what is to be shown there.
  void (*Add)(const ShopPlace& place, std::vector<ShopEntry>& entries);
};
}  // namespace game
