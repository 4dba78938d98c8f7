#include "levels/packs/PackJourneyItemPack.h"

#include "foundation/texts/FastLocalize.h"

namespace game {
std::string PackJourneyItemPack::NameLocalizationKey() const {
  return "item_pack_" + std::to_string(PackIndex);
}
std::string PackJourneyItemPack::GetPackName() const {
  return FastLocalize::Get(NameLocalizationKey());
}
}  // namespace game
