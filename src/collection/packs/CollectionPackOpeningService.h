#pragma once
#include "collection/cards/CardCatalogue.h"
#include "foundation/scopes/Service.h"
#include "player/CardPacks.h"

namespace game {
// Draws what comes out of card packs. CardPacks calls it in the write of each claim.
class CollectionPackOpeningService final
    : public Service<CollectionPackOpeningService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr InventoryType Packs[] = {InventoryType::Pack2, InventoryType::Pack3,    InventoryType::Pack4,
                                            InventoryType::Pack6, InventoryType::PackGold, InventoryType::TutorialPack};
  // Packs of this type bring the best missing card after some that brought nothing new.
  static bool IsPackTypeWithPity(InventoryType pack) {
    return pack == InventoryType::Pack6 || pack == InventoryType::PackGold;
  }

  // CardPacks::Opener. Opens all or none.
  void Open(std::span<const InventoryType> packs, const std::optional<ClaimReason>& reason,
            CardPacks::Results& results);

 private:
  CollectionPackOpeningResult OpenPack(InventoryType pack, const std::optional<ClaimReason>& reason);
};
}  // namespace game
