/*
 * Holds the one ItemTags of the game and passes calls on to it, supplying the item table, the
 * check for downloaded packs and the level's random generator.
 */
#include "levels/data/ItemTagService.h"

#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelPair.h"
#include "levels/data/RandomService.h"
#include "levels/packs/ItemPackAssetManagementService.h"

namespace game {
void ItemTagService::Initialize() {
  // Until this has run, _tags is empty and neither method below may be called.
  _tags.emplace(ItemTypeService::Instance().GetAllItemData(), ItemPackAssetManagementService::IsItemPackDownloaded);
}

std::optional<LevelPair> ItemTagService::ResolveItemTags(const LevelBaseData& base, const LevelData& variant) const {
  return _tags->ResolveItemTags(base, variant, LevelGenerationRandomService::Instance().Generator());
}

bool ItemTagService::ReplacePackTag(LevelData& variant, const std::string& packTag, int currentLevel) const {
  return _tags->ReplacePackTag(variant, packTag, currentLevel);
}
}  // namespace game
