/*
 * Builds a pack's text keys from its number, so pack 7 has item_pack_7 as its name and
 * item_pack_7_unlocked as its unlock text, and asks ItemPackAssetManagementService whether its
 * assets are there.
 */
#include "levels/packs/PackJourneyItemPack.h"

#include "foundation/texts/FastLocalize.h"
#include "levels/packs/ItemPackAssetManagementService.h"

namespace game {
std::string PackJourneyItemPack::NameLocalizationKey() const {
  return "item_pack_" + std::to_string(PackIndex);
}
std::string PackJourneyItemPack::GetPackName() const {
  return FastLocalize::Get(NameLocalizationKey());
}
std::string PackJourneyItemPack::GetPackNameUnlockText() const {
  return FastLocalize::Get(NameLocalizationKey() + "_unlocked");
}
bool PackJourneyItemPack::IsDownloaded() const {
  return ItemPackAssetManagementService::IsPackDownloaded(PackIndex);
}
}  // namespace game
